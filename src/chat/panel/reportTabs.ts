import {isSameId} from '@/core/ids';
import {
  getMessageReportStorageKey,
  getMidFromMessageReportTabKey,
  isOwnReport,
} from '@/state/chat/reportKeys';
import {getReportPreviewTitleFromMarkdown} from '@/state/chat/reportTitle';
import type {ChatMessage, MessageId} from '@/state/chat/types';
import {reportTab, type PanelTab} from '@/state/chat/panel/panelTabs';

const findMessage = (messages: readonly ChatMessage[], messageId: MessageId) =>
  messages.findLast(({id}) => isSameId(id, messageId));

const titleOf = (message: ChatMessage | undefined) =>
  getReportPreviewTitleFromMarkdown(message?.report_markdown || message?.report_preview_markdown);

/** The tab for a report of a message: the one that shows it, if that is still open. It stays with this report. */
export function messageReportTab(
  {mid, reportKey: givenKey, reportName}: {mid: MessageId; reportKey?: string; reportName?: string},
  messages: readonly ChatMessage[],
  tabs: readonly PanelTab[],
): PanelTab {
  const message = findMessage(messages, mid);
  const reportKey = getMessageReportStorageKey(message, givenKey);
  const report = {reportKey, messageId: String(mid)};
  const open = tabs.find(
    tab =>
      tab.kind === 'report' &&
      tab.messageId === report.messageId &&
      getMessageReportStorageKey(message, tab.reportKey) === reportKey,
  );
  return open
    ? {...open, ...report}
    : reportTab(`message-report-${mid}`, reportName || titleOf(message), report);
}

/** A report that is being written is named by its first line. The same list, if no name has changed. */
export function withReportTitles(tabs: PanelTab[], messages: readonly ChatMessage[]): PanelTab[] {
  const named = tabs.map(tab => {
    const mid = getMidFromMessageReportTabKey(tab.key);
    const message = mid === null ? undefined : findMessage(messages, mid);
    const isItsOwn = tab.kind === 'report' && isOwnReport(message, tab.reportKey);
    const hasText = message?.report_markdown || message?.report_preview_markdown;
    const label = isItsOwn && hasText ? titleOf(message) : tab.label;
    return label === tab.label ? tab : {...tab, label};
  });
  return named.every((tab, place) => tab === tabs[place]) ? tabs : named;
}
