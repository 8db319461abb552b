import {isSameId} from '@/core/ids';
import {hasSameRows} from '@/core/sameValue';
import {parseActions} from '@/state/chat/actions/messageActions';
import {findOpenAnswer} from '@/state/chat/messages/messageRecords';
import {
  buildReportTabKey,
  findBegunReport,
  getMessageReportStorageKey,
  getMidFromMessageReportTabKey,
  isOwnReport,
  normalizeReportFileKey,
  reportFilesOf,
} from '@/state/chat/reportKeys';
import {getReportPreviewTitleFromMarkdown} from '@/state/chat/reportTitle';
import type {ChatMessage, MessageId} from '@/state/chat/types';
import {reportTab, type PanelTab, type ReportTab} from '@/state/chat/panel/panelTabs';

const findMessage = (messages: readonly ChatMessage[], messageId: MessageId | undefined) =>
  messages.findLast(({id}) => isSameId(id, messageId));

const titleOf = (message: ChatMessage | undefined) =>
  getReportPreviewTitleFromMarkdown(message?.report_markdown || message?.report_preview_markdown);

type Report = Pick<ReportTab, 'reportKey' | 'messageId'>;

/** The report's file, or the message that is still writing it. */
const shownBy = ({reportKey, messageId}: Report, messages: readonly ChatMessage[]) =>
  normalizeReportFileKey(reportKey || getMessageReportStorageKey(findMessage(messages, messageId))) ||
  messageId;

/** The tab for a report of a message: the one that shows it, if that is still open. It stays with this report. */
export function messageReportTab(
  {mid, reportKey: givenKey, reportName}: {mid: MessageId; reportKey?: string; reportName?: string},
  messages: readonly ChatMessage[],
  tabs: readonly PanelTab[],
): PanelTab {
  const message = findMessage(messages, mid);
  const reportKey = getMessageReportStorageKey(message, givenKey);
  const filesBefore = reportKey ? undefined : reportFilesOf(message);
  const report = {reportKey, messageId: String(mid), filesBefore};
  const shown = shownBy(report, messages);
  const open = tabs.find(tab => tab.kind === 'report' && shownBy(tab, messages) === shown);
  return open
    ? {...open, ...report}
    : reportTab(`message-report-${mid}`, reportName || titleOf(message), report);
}

/**
 * A message has one key for all that it writes. The tab of a report that is stored by now leaves it to the next one, and
 * is named after its file.
 */
export function freeKey(tabs: PanelTab[], next: PanelTab): PanelTab[] {
  const former = tabs.find(({key}) => key === next.key);
  const isStored = next.kind === 'report' && next.reportKey;
  if (isStored || former?.kind !== 'report' || !former.reportKey) return tabs;
  const key = buildReportTabKey(former.reportKey, former.key);
  return tabs.filter(tab => tab.key !== key).map(tab => (tab === former ? {...tab, key} : tab));
}

/** What the report's file is called, once its message holds the text of another. */
const fileNameOf = (message: ChatMessage | undefined, reportKey: string) =>
  isOwnReport(message, reportKey)
    ? undefined
    : parseActions(message?.actions).flatMap(action =>
        action?.type === 'report' && action.key === reportKey ? action.name : [],
      )[0];

/** Its file is noted as soon as there is one: the message may go on to write another report. */
function withFile(tab: PanelTab, messages: readonly ChatMessage[]): PanelTab {
  if (tab.kind !== 'report' || tab.reportKey) return tab;
  const message = findMessage(messages, tab.messageId);
  const reportKey = findBegunReport(message, tab.filesBefore) || getMessageReportStorageKey(message);
  return reportKey ? {...tab, reportKey, label: fileNameOf(message, reportKey) || tab.label} : tab;
}

/**
 * A report that is being written is named by its first line. One that was written again has two tabs until its answer
 * has ended: then the one in front takes the place of both. The same list, if nothing has changed.
 */
export function followReports(
  given: PanelTab[],
  activeKey: string,
  messages: readonly ChatMessage[],
): PanelTab[] {
  const tabs = given.map(tab => withFile(tab, messages));
  const shown = tabs.map(tab => (tab.kind === 'report' && shownBy(tab, messages)) || tab.key);
  const front = tabs.findIndex(({key}) => key === activeKey);
  const single = tabs
    .map((tab, place) => (shown[place] === shown[front] ? tabs[front]! : tab))
    .filter((_, place) => shown.indexOf(shown[place]!) === place);
  const named = (findOpenAnswer(messages) ? tabs : single).map(tab => {
    const mid = getMidFromMessageReportTabKey(tab.key);
    const message = mid === null ? undefined : findMessage(messages, mid);
    const isItsOwn = tab.kind === 'report' && isOwnReport(message, tab.reportKey);
    const hasText = message?.report_markdown || message?.report_preview_markdown;
    const label = isItsOwn && hasText ? titleOf(message) : tab.label;
    return label === tab.label ? tab : {...tab, label};
  });
  return hasSameRows(named, given) ? given : named;
}
