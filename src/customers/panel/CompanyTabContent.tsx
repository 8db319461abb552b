import {memo} from 'react';
import type {LinkedFile} from '@/state/chat/companyChatLinks';
import type {ChatId} from '@/state/chat/types';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {analysisTab, companyReportTab} from '@/state/panel/panelTabs';
import {CompanyBasicDetail} from '../detail/CompanyBasicDetail';
import type {TabHost} from './tabHost';

/** One company. Its tab may be back from the last visit before the customer book is: the view then reads it itself. */
export const CompanyTabContent = memo(function CompanyTabContent({
  companyId,
  linkedChatId,
  chatId,
  onOpenTab,
  onOpenChatComposer,
}: TabHost & {companyId: number; linkedChatId: ChatId | undefined}) {
  const held = useCustomerContext(({companies}) => companies.find(({id}) => id === companyId));
  const company = held ?? {id: companyId, chat_card_id: 0};
  const openCompanyChatTab = (ofChat: ChatId) => onOpenTab(analysisTab(company, ofChat));
  const openCompanyReportTab = (file: LinkedFile) => onOpenTab(companyReportTab(companyId, file));
  return (
    <CompanyBasicDetail
      company={company}
      selectedChatId={linkedChatId ?? chatId}
      onOpenChatFactsTab={openCompanyChatTab}
      onOpenReportPreviewTab={openCompanyReportTab}
      onOpenChatComposer={onOpenChatComposer}
    />
  );
});
