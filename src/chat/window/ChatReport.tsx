import {isSameId} from '@/core/ids';
import {ReportPreviewSidebar, type ReportPreviewSidebarProps} from '@/reports/ReportPreviewSidebar';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage} from '@/state/chat/types';
import {useMessages} from '@/state/chat/messages/useChatMessages';

type ChatReportProps = Pick<
  ReportPreviewSidebarProps,
  'messageId' | 'explicitReportKey' | 'mode' | 'mobileNavigation' | 'onClose' | 'hideResizeHandle'
> & {source: MessageSource};

/** The report of a shown message, which keeps the text once it is downloaded; or a stored one by its key. */
export function ChatReport({source, messageId, ...pane}: ChatReportProps) {
  const isOfReport = ({id}: ChatMessage) => isSameId(id, messageId);
  const message = useMessages(source, messages =>
    messageId === undefined ? undefined : messages.findLast(isOfReport),
  );
  const keepText = (report_markdown: string) => {
    if (message) source.update(all => all.map(one => (isOfReport(one) ? {...one, report_markdown} : one)));
  };
  return <ReportPreviewSidebar {...pane} message={message} onCacheReportMarkdown={keepText} />;
}
