import type {ProspectCompany} from '@/api/prospects';
import {
  getCompanyChatFileDisplayName,
  getCompanyChatLinkId,
  type LinkedFile,
} from '@/state/chat/companyChatLinks';
import {buildReportTabKey} from '@/state/chat/reportKeys';
import type {ChatId} from '@/state/chat/types';
import {palette} from '@/ui/tokens';

interface Named {
  /** Says what the tab shows, so that one thing opens one tab. */
  key: string;
  label: string;
  activeTextColor?: string;
}

type ListTab = Named & {kind: 'list'; chatCardId: number};
/** With `linkedChatId`, as that chat has analysed it. */
type CompanyTab = Named & {kind: 'company'; companyId: number; linkedChatId?: ChatId};
/** The report of a shown message, a stored one, or both in one. */
export type ReportTab = Named & {
  kind: 'report';
  reportKey?: string;
  messageId?: string;
  /** Without a file yet: what the message had written before this report. */
  filesBefore?: string[];
};

/** A tab of a side panel. It is data: its content is drawn from what holds at the time. */
export type PanelTab = ListTab | CompanyTab | ReportTab;

const COMPANY_COLOR = palette.pink;
const REPORT_COLOR = '#7FCEFF';

export const listTab = (chatCardId: number, label?: string): ListTab => ({
  kind: 'list',
  key: `chat-card-${chatCardId}`,
  label: label?.trim() || '潜客列表',
  chatCardId,
});

type CompanyName = Pick<ProspectCompany, 'id'> & Partial<Pick<ProspectCompany, 'display_name' | 'domain'>>;

export const companyTab = ({id, display_name, domain}: CompanyName, title?: string): CompanyTab => ({
  kind: 'company',
  key: `company-${id}`,
  label: title?.trim() || display_name || domain || `Company ${id}`,
  activeTextColor: COMPANY_COLOR,
  companyId: id,
});

export function analysisTab(
  {id, chats}: Pick<ProspectCompany, 'id'> & Partial<Pick<ProspectCompany, 'chats'>>,
  linkedChatId: ChatId,
): CompanyTab {
  const link = chats?.find(one => String(getCompanyChatLinkId(one)) === String(linkedChatId));
  const label = link?.chat?.name || 'AI 分析';
  return {...companyTab({id}), key: `company-${id}-chat-${linkedChatId}`, label, linkedChatId};
}

/** `fallbackKey` serves as long as the report has no stored file. */
export const reportTab = (
  fallbackKey: string,
  label: string,
  report: Pick<ReportTab, 'reportKey' | 'messageId' | 'filesBefore'>,
): ReportTab => ({
  kind: 'report',
  key: buildReportTabKey(report.reportKey, fallbackKey),
  label,
  activeTextColor: REPORT_COLOR,
  ...report,
});

export const companyReportTab = (companyId: number, file: LinkedFile): ReportTab =>
  reportTab(`company-${companyId}-report-${file.id}`, getCompanyChatFileDisplayName(file), {
    reportKey: file.key,
  });
