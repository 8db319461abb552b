import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ChatComposerRequest, ProspectCompany} from '@/state/customers/types';
import {useIsOwner} from '../useIsOwner';

export interface CompanyCardActions {
  onOpenDetail?: (company: ProspectCompany) => void;
  onOpenChatComposer?: (request: ChatComposerRequest) => void;
  /** Serves "追问" where no composer can be opened. */
  onQuoteFollowUp?: (company: ProspectCompany) => void;
}

export interface CompanyBasicCardProps extends CompanyCardActions {
  company: ProspectCompany;
  /** In batch mode the row around the card takes every touch. */
  selectionMode?: boolean;
  isExpanded: boolean;
  onToggle: (companyId: number) => void;
  onAssignTags: (company: ProspectCompany) => void;
}

export type CompanyCard = ReturnType<typeof useCompanyCard>;

/** What a company's card shows and does, in either width. */
export function useCompanyCard({company, selectionMode = false, isExpanded, ...host}: CompanyBasicCardProps) {
  const markCompanyAsRead = useCustomerContext(customers => customers.markCompanyAsRead);

  function markRead() {
    if (company.is_read !== true) void markCompanyAsRead(company.id);
  }

  return {
    company,
    selectionMode,
    isExpanded,
    isOwner: useIsOwner(company),
    markRead,
    toggle() {
      host.onToggle(company.id);
      markRead();
    },
    /** Quotes the company into a new chat, with this text in its composer. */
    ask(presetMessage: string) {
      const request = {quotes: [buildCompanyBasicQuote(company)], presetMessage, forceNewChat: true};
      if (host.onOpenChatComposer) host.onOpenChatComposer(request);
      else if (presetMessage === '') host.onQuoteFollowUp?.(company);
    },
    assignTags: () => host.onAssignTags(company),
    openDetail: () => host.onOpenDetail?.(company),
  };
}
