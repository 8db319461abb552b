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

  const [awaited, setAwaited] = useState<'secondTry' | 'rest'>();
  const lookAtPhase = useEffectEvent(() => {
    if (!awaited || phase === 'unread' || (phase === 'failed' && awaited === 'secondTry')) return;
    setAwaited(undefined);
    if (phase === 'failed') showToast('部分潜客加载失败，未能全选，请重试', 'error');
    else if (companies.length > 0 && !areAllSelected) toggle();
  });
  useEffect(() => lookAtPhase(), [phase, awaited]);
  useEffect(() => () => setAwaited(undefined), [question]);

  async function press() {
    if (awaited) return setAwaited(undefined);
    if (phase === 'read') return toggle();
    setAwaited(phase === 'failed' ? 'secondTry' : 'rest');
    if (phase !== 'failed') return;
    await onRetry();
    setAwaited(now => now && 'rest');
  }

  return {
    press: () => void press(),
    isWaiting: awaited !== undefined,
    areAllSelected,
    /** Selected, and in this list. */
    shownCount,
    hiddenCount: selectedIds.length - shownCount,
  };
}
