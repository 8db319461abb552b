import {useMemo, useState} from 'react';
import type {OpenThing} from '@/navigation/place/places';
import {useOpenThing} from '@/navigation/place/useOpenThing';
import {useCustomerContext} from '@/state/customers/CustomerContext';
import type {SelectedChatCard} from '@/state/customers/types';

/**
 * The page clears its selection as it is left. The last one is kept for the browser's Forward, which leads to it
 * again.
 */
function useLastOpen<T extends OpenThing>(open: T): T {
  const [last, setLast] = useState(open);
  if (open.key && open !== last) setLast(open);
  return open.key ? open : last;
}

interface OpenCompany extends OpenThing {
  companyId: number | null;
  chatId: number | null;
}

/** A company's page shows the one that the store has selected. */
export function useOpenCompanyAgain(): boolean {
  const companyId = useCustomerContext(customers => customers.selectedCompanyId);
  const chatId = useCustomerContext(customers => customers.companyDetailChatId);
  const select = useCustomerContext(customers => customers.openCompanyDetailFromChat);
  const open = useMemo<OpenCompany>(
    () => ({key: companyId ? `${companyId} ${chatId ?? ''}` : '', companyId, chatId}),
    [companyId, chatId],
  );
  return useOpenThing('company', useLastOpen(open), {
    show: company => select(company.companyId, company.chatId),
    isInPlaceOf: () => true,
  });
}

interface OpenList extends OpenThing {
  list: SelectedChatCard | null;
}

/** The page of one prospect list. */
export function useOpenProspectListAgain(): boolean {
  const list = useCustomerContext(customers => customers.selectedChatCard);
  const select = useCustomerContext(customers => customers.setSelectedChatCard);
  const open = useMemo<OpenList>(() => ({key: list ? String(list.chatCardId) : '', list}), [list]);
  return useOpenThing('prospect list', useLastOpen(open), {
    show: opened => select(opened.list),
    isInPlaceOf: () => true,
  });
}
