import {memo, useEffect, useState} from 'react';
import type {LinkedFile} from '@/state/chat/companyChatLinks';
import type {ChatId} from '@/state/chat/types';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {analysisTab, companyReportTab} from '@/state/panel/panelTabs';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {CompanyBasicDetail} from '../detail/CompanyBasicDetail';
import type {TabHost} from './tabHost';

/** One company. Its tab may be back from the last visit before the customer book is. */
export const CompanyTabContent = memo(function CompanyTabContent({
  companyId,
  linkedChatId,
  chatId,
  onOpenTab,
  onOpenChatComposer,
}: TabHost & {companyId: number; linkedChatId: ChatId | undefined}) {
  const company = useCustomerContext(({companies}) => companies.find(({id}) => id === companyId));
  if (!company) return <AwaitedCompany />;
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

function AwaitedCompany() {
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const [isMissing, setIsMissing] = useState(false);
  useEffect(() => void refreshCompanies().then(() => setIsMissing(true)), [refreshCompanies]);
  return isMissing ? <EmptyNote text="未找到该公司，请稍后重试" /> : <LoadingComponent isModal={false} />;
}
