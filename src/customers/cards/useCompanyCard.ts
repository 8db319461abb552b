import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ChatComposerRequest, ProspectCompany} from '@/state/customers/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsOwner} from '../useIsOwner';

const PRESETS = {
  followUp: '',
  research: '对以上公司进行一次全面的背景调查',
  letter: '请帮我针对以上公司定制对应的开发信',
  similar: '请帮我寻找与该公司类似的潜在客户',
  contacts: '请帮我挖掘该公司的关键联系人',
};

export interface CompanyCardActions {
  onOpenDetail?: (company: ProspectCompany) => void;
  onOpenChatComposer?: (request: ChatComposerRequest) => void;
  /** These two serve "追问" and "定制开发信" where no composer can be opened. */
  onQuoteFollowUp?: (company: ProspectCompany) => void;
  onCustomizeEmail?: () => void;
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
    /** The platform's staff only look on. */
    canAsk: !useNavigationContext(workspace => workspace.isAdmin),
    markRead,
    toggle() {
      host.onToggle(company.id);
      markRead();
    },
    /** Quotes the company into a new chat, with the request's text in its composer. */
    ask(request: keyof typeof PRESETS) {
      const quotes = [buildCompanyBasicQuote(company)];
      if (host.onOpenChatComposer)
        host.onOpenChatComposer({quotes, presetMessage: PRESETS[request], forceNewChat: true});
      else if (request === 'followUp') host.onQuoteFollowUp?.(company);
      else if (request === 'letter') host.onCustomizeEmail?.();
    },
    assignTags: () => host.onAssignTags(company),
    openDetail: () => host.onOpenDetail?.(company),
  };
}
