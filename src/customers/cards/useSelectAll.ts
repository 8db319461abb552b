import {useEffect, useEffectEvent, useMemo, useState} from 'react';
import type {LoadPhase} from '@/core/loadPhase';
import {showToast} from '@/core/toast';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';

interface ListToSelect {
  companies: ProspectCompany[];
  phase: LoadPhase;
  onRetry: () => unknown;
  /** What was filtered for. Another filter calls the selection off. */
  question: string;
}

/** Selects every company of a list, once all of them have come. Pressed meanwhile, it waits no longer. */
export function useSelectAll({companies, phase, onRetry, question}: ListToSelect) {
  const selectedIds = useCustomerContext(customers => customers.selectedCompanyIds);
  const isSelected = useCustomerContext(customers => customers.isCompanySelected);
  const toggleSelectAll = useCustomerContext(customers => customers.toggleSelectAll);
  const shownCount = useMemo(
    () => (selectedIds.length > 0 ? companies.filter(({id}) => isSelected(id)).length : 0),
    [companies, selectedIds, isSelected],
  );
  const areAllSelected = phase === 'read' && companies.length > 0 && shownCount === companies.length;
  const toggle = () => toggleSelectAll(companies.map(({id}) => id));

  const [wish, setWish] = useState<{question: string; isNewTry: boolean}>();
  const isWanted = wish?.question === question;
  const isWaiting = isWanted && (phase === 'unread' || (phase === 'failed' && wish.isNewTry));
  const endWait = useEffectEvent(() => {
    setWish(undefined);
    // Nobody hears of a second try that he has left before its end.
    if (!isWanted || (phase === 'failed' && wish.isNewTry)) return;
    if (phase === 'failed') showToast('部分潜客加载失败，未能全选，请重试', 'error');
    else if (phase === 'read' && companies.length > 0 && !areAllSelected) toggle();
  });
  useEffect(() => (isWaiting ? () => endWait() : undefined), [isWaiting]);

  async function press() {
    if (isWaiting) return setWish(undefined);
    if (phase === 'read') return toggle();
    setWish({question, isNewTry: phase === 'failed'});
    if (phase !== 'failed') return;
    await onRetry();
    setWish(now => now && {...now, isNewTry: false});
  }

  return {
    press: () => void press(),
    isWaiting,
    areAllSelected,
    /** Selected, and in this list. */
    shownCount,
    hiddenCount: selectedIds.length - shownCount,
  };
}
