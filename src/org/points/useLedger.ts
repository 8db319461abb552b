import {useEffect, useMemo, useState} from 'react';
import {useStore} from 'zustand';
import type {OrgPointsDetailItem} from '@/api/organizationRecords';
import {useKeptState} from '@/navigation/place/useKeptState';
import {keepFresh} from '@/state/freshness/freshness';
import {useOrgContext} from '@/state/org/OrgProvider';
import type {Option} from '../parts/Choice';
import {createLedger} from './ledger';

export const ALL = 'all';
export type Direction = typeof ALL | 'income' | 'expense';
export type FilterValue = string | number;

type Operation = Option<FilterValue>;

/** Those of the rows, and the chosen one: the filters may leave no row of it. */
function operationsOf(rows: OrgPointsDetailItem[], chosen: Operation | null): Operation[] {
  const labels = new Map<FilterValue, string>();
  for (const {operation_type: operation} of rows) {
    if (operation && !labels.has(operation.biz_type)) labels.set(operation.biz_type, operation.title || '--');
  }
  if (chosen && !labels.has(chosen.value)) labels.set(chosen.value, chosen.label);
  return [...labels].map(([value, label]) => ({value, label}));
}

/** The ledger under its three filters. The server knows member and operation; the direction is ours to pick. */
export function useLedger(orgId: number) {
  const members = useOrgContext(org => org.members);
  const membersPhase = useOrgContext(org => org.membersPhase);
  const fetchDetails = useOrgContext(org => org.fetchOrganizationPointsDetails);
  const [{store, filter, readNews, readFurther, retry}] = useState(() =>
    createLedger(query => fetchDetails(orgId, query)),
  );
  const {rows, total, hasMore = false, further, loading, phase} = useStore(store);
  const [direction, setDirection] = useKeptState<Direction>('direction in the ledger', ALL);
  const [chosenId, setMemberId] = useKeptState<FilterValue>('member in the ledger', ALL);
  const [operation, setOperation] = useKeptState<Operation | null>('operation in the ledger', null);
  const bizType = operation?.value ?? ALL;
  // Of a member who has left the team nothing is found, and he could not be chosen any more.
  const isUnsure = chosenId !== ALL && membersPhase === 'unread';
  const isGone = membersPhase === 'read' && !members.some(({user_id}) => user_id === chosenId);
  const memberId = isGone ? ALL : chosenId;

  const filters = useMemo(
    () => ({
      ...(memberId !== ALL && {user_id: String(memberId)}),
      ...(bizType !== ALL && {biz_type: bizType}),
    }),
    [memberId, bizType],
  );
  useEffect(() => (isUnsure ? undefined : filter(filters)), [filter, filters, isUnsure]);
  useEffect(() => keepFresh('teamFigures', readNews), [readNews]);

  const items = useMemo(() => {
    if (direction === ALL) return rows;
    return rows.filter(({points_change: change}) => (direction === 'income' ? change > 0 : change < 0));
  }, [direction, rows]);
  const operationOptions = useMemo(() => operationsOf(rows, operation), [rows, operation]);
  const memberOptions = useMemo(
    () =>
      members.map(({user_id, nickname, email}) => ({
        value: user_id,
        label: nickname.trim() || email.trim() || user_id,
      })),
    [members],
  );

  const isUnknown = direction === ALL ? rows.length === 0 && phase !== 'read' : hasMore || phase !== 'read';
  const totalCount = direction === ALL ? total : items.length;

  const isFiltered = [direction, memberId, bizType].some(value => value !== ALL);
  function showAll() {
    setDirection(ALL);
    setMemberId(ALL);
    setOperation(null);
  }

  return {
    filters,
    /** Changes with every filter. */
    selection: `${direction} ${memberId} ${bizType}`,
    table: {
      items,
      loading,
      loadingMore: further === 'coming',
      hasMore,
      phase: further === 'lost' ? ('failed' as const) : phase,
      retry,
      onShowAll: isFiltered ? showAll : undefined,
      onLoadMore: () => hasMore && readFurther(),
    },
    toolbar: {
      memberOptions,
      membersPhase,
      operationOptions,
      selectedDirection: direction,
      selectedMemberId: memberId,
      selectedBizType: bizType,
      totalCount: isUnknown ? '--' : totalCount,
      onDirectionChange: setDirection,
      onMemberChange: setMemberId,
      onBizTypeChange: (chosen: FilterValue) =>
        setOperation(operationOptions.find(({value}) => value === chosen) ?? null),
    },
  };
}
