import {memo} from 'react';
import type {LinkedFile} from '@/state/chat/companyChatLinks';
import type {ChatId} from '@/state/chat/types';
import {analysisTab, companyReportTab} from '@/state/chat/panel/panelTabs';
import {CompanyBasicDetail} from '../detail/CompanyBasicDetail';
import {HeldCompany} from '../HeldCompany';
import type {TabHost} from './tabHost';

/** One company. Its tab may be there before the customer book is. */
export const CompanyTabContent = memo(function CompanyTabContent({
  companyId,
  linkedChatId,
  chatId,
  onOpenTab,
  onOpenChatComposer,
}: TabHost & {companyId: number; linkedChatId: ChatId | undefined}) {
  const openReport = (file: LinkedFile) => onOpenTab(companyReportTab(companyId, file));
  return (
    <HeldCompany companyId={companyId}>
      {company => (
        <CompanyBasicDetail
          company={company}
          selectedChatId={linkedChatId ?? chatId}
          onOpenChatFactsTab={ofChat => onOpenTab(analysisTab(company, ofChat))}
          onOpenReportPreviewTab={openReport}
          onOpenChatComposer={onOpenChatComposer}
        />
      )}
    </HeldCompany>
  );
});
