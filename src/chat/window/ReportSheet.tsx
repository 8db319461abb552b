import {useCallback, useState} from 'react';
import {useCrossPlatformEvent, type AppEvents} from '@/core/eventBus';
import type {MobileNavigation} from '@/navigation/navigate';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useChatContext} from '@/state/chat/ChatProvider';
import {ReportPreviewMobileSheet} from '@/reports/ReportPreviewMobileSheet';
import {ReportPreviewSidebar} from '@/reports/ReportPreviewSidebar';
import type {ChatId, MessageId} from '@/state/chat/types';

type ShownReport = {mid: MessageId} | {reportKey: string};

/** What an event of the open chat asks to see. */
function reportOf({mid, reportKey}: AppEvents['chat:reportPreviewOpen']): ShownReport | undefined {
  if (mid !== undefined && mid !== null) return {mid};
  const key = reportKey?.trim();
  return key ? {reportKey: key} : undefined;
}

/** The stream announces its report again with every piece and names nothing but the message. */
const isFromStream = (event: AppEvents['chat:reportPreviewOpen']) =>
  !('reportKey' in event) && !('reportName' in event);

export interface ReportSheetProps {
  chatId: ChatId;
  mobileNavigation: MobileNavigation | null;
}

/** The report that the open chat is asked to show. Give it the chat's id as its key. */
export function ReportSheet({chatId, mobileNavigation}: ReportSheetProps) {
  const isInFront = useIsInFront();
  const setMessages = useChatContext(chat => chat.setMessages);
  const setReportPreviewVisable = useChatContext(chat => chat.setReportPreviewVisable);
  const setReportPreviewMid = useChatContext(chat => chat.setReportPreviewMid);
  const [report, setReport] = useState<ShownReport>();
  const [closedMids] = useState(() => new Set<string>());

  useCrossPlatformEvent(
    'chat:reportPreviewOpen',
    event => {
      const isOfOtherChat = event.chatId !== undefined && String(event.chatId) !== String(chatId);
      // Who has closed a report that is being written opens it again by its card.
      const isUnwanted = isFromStream(event) && closedMids.has(String(event.mid));
      const next = reportOf(event);
      if (isOfOtherChat || isUnwanted || !next) return;
      setReport(next);
      setReportPreviewVisable(true);
      if ('mid' in next) setReportPreviewMid(next.mid);
    },
    [chatId],
  );

  const mid = report && 'mid' in report ? report.mid : undefined;
  const close = () => {
    if (mid !== undefined) closedMids.add(String(mid));
    setReport(undefined);
    setReportPreviewVisable(false);
    setReportPreviewMid(null);
  };

  const keepText = useCallback(
    (markdown: string) => {
      if (mid === undefined) return;
      setMessages(chatId, messages =>
        messages.map(message =>
          String(message.id) === String(mid) ? {...message, report_markdown: markdown} : message,
        ),
      );
    },
    [chatId, mid, setMessages],
  );

  return (
    <ReportPreviewMobileSheet visible={report !== undefined && isInFront} onClose={close}>
      <ReportPreviewSidebar
        messageId={mid}
        chatId={chatId}
        explicitReportKey={report && 'reportKey' in report ? report.reportKey : undefined}
        onClose={close}
        onCacheReportMarkdown={keepText}
        mobileNavigation={mobileNavigation}
      />
    </ReportPreviewMobileSheet>
  );
}
