import {useCallback, useEffect, useEffectEvent, useMemo, useState} from 'react';
import {
  decideRegistration,
  listRegistrations,
  readRegistration,
  REGISTRATIONS_PER_PAGE,
  type ApprovalDecision,
  type RegistrationApplication,
} from '@/api/registrations';
import {settled} from '@/api/settled';
import type {LoadPhase} from '@/core/loadPhase';
import {refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {untilUserRests} from '@/core/userMoves';
import {useKeptState} from '@/navigation/place/useKeptState';
import {keepFresh} from '@/state/freshness/freshness';
import {createChanges} from '@/state/lists/changes';
import {statusOf} from './statuses';

const PAGES_AT_ONCE = 4;
const ALL = 'all';
const FIRST_FILTER = {email: '', phone: '', status: ALL};
type Filter = typeof FIRST_FILTER;

interface Found {
  rows: RegistrationApplication[];
  total: number;
  /** Of which filter and page; absent while more of it is on its way. */
  of?: string;
}

const keyOf = (filter: Filter, page?: number) => JSON.stringify({...filter, page});

const pageCountOf = ({total}: Pick<Found, 'total'>) => Math.max(1, Math.ceil(total / REGISTRATIONS_PER_PAGE));

/** Hands over what is found as it comes. False when a page has failed. */
type Read = (isWanted: () => boolean, show: (found: Found) => Promise<void>) => Promise<boolean>;

const readPage =
  (filter: Filter, page: number): Read =>
  async (isWanted, show) => {
    const {success, data} = await listRegistrations({...filter, page});
    if (success && data && isWanted())
      await show({rows: data.items, total: data.total, of: keyOf(filter, page)});
    return success;
  };

/** The backend knows no filter by status, so for one every page is read. */
const readStatus =
  (filter: Filter): Read =>
  async (isWanted, show) => {
    // By id: a new application pushes the others on, and one of them comes twice.
    const found = new Map<number | string, RegistrationApplication>();
    let pageCount = 1;
    for (let page = 1; page <= pageCount && isWanted();) {
      const last = page === 1 ? 1 : Math.min(page + PAGES_AT_ONCE - 1, pageCount);
      const numbers = Array.from({length: last - page + 1}, (_, place) => page + place);
      const answers = await Promise.all(numbers.map(number => listRegistrations({...filter, page: number})));
      for (const {success, data} of answers) {
        if (!success || !data) return false;
        pageCount = pageCountOf(data);
        for (const row of data.items)
          if (statusOf(row.approval_status).value === filter.status) found.set(row.id, row);
      }
      page = last + 1;
      const of = page > pageCount ? keyOf(filter) : undefined;
      if (isWanted()) await show({rows: [...found.values()], total: found.size, of});
    }
    return true;
  };

/** The applications, a page at a time. Each change of the search loads anew, and only the newest answer counts. */
export function useApplications() {
  const [filter, setFilter] = useKeptState('applications', FIRST_FILTER);
  const [page, setPage] = useKeptState('page of the applications', 1);
  const [found, setFound] = useState<Found>({rows: [], total: 0});
  const [answered, setAnswered] = useState<{question: Read; phase: LoadPhase}>();
  const [changes] = useState(() => createChanges<RegistrationApplication>());

  const serverPage = filter.status === ALL ? page : undefined;
  const question = useMemo(
    () => (serverPage === undefined ? readStatus(filter) : readPage(filter, serverPage)),
    [filter, serverPage],
  );
  // An empty table says so itself, and asks again now and then.
  const tellFailure = useEffectEvent(() => {
    if (found.rows.length > 0 || answered?.phase !== 'failed') showToast('加载注册信息失败', 'error');
  });
  const isHeld = useEffectEvent(() => found.of === keyOf(filter, serverPage));
  useEffect(() => {
    let isWanted = true;
    const reading = changes.begin();
    async function show(next: Found) {
      // Or the second of two quick presses would meet the next applicant.
      if (isHeld()) await untilUserRests();
      // What is read again stays until all of it has come.
      if (isWanted && !(isHeld() && next.of === undefined))
        setFound({...next, rows: reading.replay(next.rows)});
    }
    void question(() => isWanted, show).then(isRead => {
      reading.end();
      if (!isWanted) return;
      if (!isRead) tellFailure();
      setAnswered({question, phase: isRead ? 'read' : 'failed'});
    });
    return () => {
      isWanted = false;
    };
  }, [changes, filter, question]);

  const reload = useCallback(() => setFilter(now => ({...now})), [setFilter]);
  useEffect(() => keepFresh('applications', reload), [reload]);
  // A decided row stays where it is until the list is read anew: the next one would move under the pointer.
  const handleChangeStatus = useCallback(
    async (row: RegistrationApplication, decision: ApprovalDecision) => {
      function put(next: RegistrationApplication) {
        const change = (rows: RegistrationApplication[]) =>
          rows.map(one => (one.id === next.id ? next : one));
        changes.note(change);
        setFound(held => ({...held, rows: change(held.rows)}));
      }
      const present = await readRegistration(row);
      if (present && present.approval_status !== row.approval_status) {
        showToast('该申请已由他人处理，请查看最新状态', 'warning');
        return put(present);
      }
      const {success, error} = await settled<unknown>(decideRegistration(row, decision), async () => {
        const decided = await readRegistration(row);
        return decided && decided.approval_status === decision;
      });
      if (!success) {
        console.warn('Update registration status failed', error);
        showToast(refusalText(error, '更新审批状态失败'), 'error');
        return put((await readRegistration(row)) ?? row);
      }
      showToast(decision === 'approved' ? '已通过审批' : '已标记为拒绝', 'success');
      put({...row, approval_status: decision, approval_at: new Date().toISOString()});
    },
    [changes],
  );

  function narrow(changes: Partial<Filter>) {
    setFilter(now => ({...now, ...changes}));
    setPage(1);
  }
  const showAll = useCallback(() => {
    setFilter(FIRST_FILTER);
    setPage(1);
  }, [setFilter, setPage]);
  const pageCount = pageCountOf(found);
  // A decision may have taken the last row of the last page away.
  const shownPage = serverPage ?? Math.min(page, pageCount);
  const firstRow = serverPage === undefined ? (shownPage - 1) * REGISTRATIONS_PER_PAGE : 0;
  const {rows} = found;

  return {
    search: {...filter, page: shownPage},
    rows: useMemo(() => rows.slice(firstRow, firstRow + REGISTRATIONS_PER_PAGE), [rows, firstRow]),
    total: found.total,
    pageCount,
    phase: answered?.question === question ? answered.phase : 'unread',
    reload,
    narrow,
    // An empty table alone offers it, and none is drawn again at the first letter of a search.
    onShowAll: rows.length > 0 || Object.values(filter).join('') === ALL ? undefined : showAll,
    handleSearchSubmit: () => narrow({}),
    handleChangeFilter: (status: string) => narrow({status}),
    handlePrevPage: () => setPage(shownPage - 1),
    handleNextPage: () => setPage(shownPage + 1),
    handleChangeStatus,
  } as const;
}
