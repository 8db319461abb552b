import {useState} from 'react';
import {useCrossPlatformEvent, type AppEvents} from '@/core/eventBus';
import {isSameId} from '@/core/ids';
import {isPresent} from '@/core/readers';
import {isWriting} from '@/device/repairs/dialogFocus';
import {createLastInFront} from '@/navigation/lastInFront';
import type {MobileNavigation} from '@/navigation/navigate';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useChatContext} from '@/state/chat/ChatProvider';
import {hasComposerDraft} from '@/state/chat/composerDrafts';
import {isPageCovered} from '@/ui/layers/coveredPage';
import {ReportPreviewMobileSheet} from '@/reports/ReportPreviewMobileSheet';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import {useMessages} from '@/state/chat/messages/useChatMessages';
import {findBegunReport, getMessageReportStorageKey, reportFilesOf} from '@/state/chat/reportKeys';
import type {ChatId, ChatMessage, ChatMode, MessageId} from '@/state/chat/types';
import {ChatReport} from './ChatReport';
import {isOfOtherChat} from '../panel/isOfOtherChat';

type ShownReport = {mid?: MessageId; reportKey?: string};

/** What an event of the open chat asks to see. */
function reportOf({mid, reportKey: given}: AppEvents['chat:reportPreviewOpen']): ShownReport | undefined {
  const reportKey = given?.trim() || undefined;
  if (isPresent(mid)) return {mid, reportKey};
  return reportKey ? {reportKey} : undefined;
}

/** Its file from the moment that there is one: the message may go on to write another report. */
function createFileFinder({mid, reportKey = ''}: ShownReport, atStart: ChatMessage[]) {
  let found = reportKey;
  const messageIn = (messages: ChatMessage[]) => messages.findLast(({id}) => isSameId(id, mid));
  const filesBefore = reportFilesOf(messageIn(atStart));
  return (messages: ChatMessage[]) => {
    const message = messageIn(messages);
    return (found ||= findBegunReport(message, filesBefore) || getMessageReportStorageKey(message));
  };
}

/** It would slide over what the user does. Who has just asked is still in the empty field, and waits for the report. */
const isInTheWay = (chatId: ChatId | undefined) =>
  isPageCovered() || (isWriting() && chatId !== undefined && hasComposerDraft(chatId));

// Another tab of the phone may hold a chat too, whose report would only show when the user gets back there.
const useFrontSheet = createLastInFront();

interface ReportSheetProps {
  /** Absent where the messages are of no chat of the user's. */
  chatId: ChatId | undefined;
  source: MessageSource;
  mode: ChatMode;
  mobileNavigation: MobileNavigation | null;
}

/** The report that the open chat is asked to show. Give it the chat's id as its key. */
export function ReportSheet({chatId, source, mode, mobileNavigation}: ReportSheetProps) {
  const isInFront = useIsInFront();
  const isFrontSheet = useFrontSheet();
  const setReportPreviewVisable = useChatContext(chat => chat.setReportPreviewVisable);
  const setReportPreviewMid = useChatContext(chat => chat.setReportPreviewMid);
  const [report, setReport] = useState<ShownReport & {findFile: ReturnType<typeof createFileFinder>}>();
  const reportKey = useMessages(source, messages => report?.findFile(messages));
  const [closedMids] = useState(() => new Set<string>());

  useCrossPlatformEvent('chat:reportPreviewOpen', event => {
    // Who has closed a report that is being written opens it again by its card.
    const isUnwanted = !event.isAsked && (closedMids.has(String(event.mid)) || isInTheWay(chatId));
    const next = reportOf(event);
    if (!isFrontSheet() || isOfOtherChat(event, chatId) || isUnwanted || !next) return;
    setReport({...next, findFile: createFileFinder(next, source.get())});
    setReportPreviewVisable(true);
    if (next.mid !== undefined) setReportPreviewMid(next.mid);
  });

  const mid = report?.mid;
  const close = () => {
    if (mid !== undefined) closedMids.add(String(mid));
    setReport(undefined);
    setReportPreviewVisable(false);
    setReportPreviewMid(null);
  };

  return (
    <ReportPreviewMobileSheet visible={report !== undefined && isInFront} onClose={close}>
      <ChatReport
        key={`${mid} ${report?.reportKey}`}
        source={source}
        mode={mode}
        messageId={mid}
        explicitReportKey={reportKey}
        onClose={close}
        hideResizeHandle
        mobileNavigation={mobileNavigation}
      />
    </ReportPreviewMobileSheet>
  );
}
