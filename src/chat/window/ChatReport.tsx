import {ReportPreviewSidebar, type ReportPreviewSidebarProps} from '@/reports/ReportPreviewSidebar';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import {useMessages} from '@/state/chat/messages/useChatMessages';
import {findReportWriter} from '@/state/chat/reportKeys';
import type {MessageId} from '@/state/chat/types';

type ChatReportProps = Pick<
  ReportPreviewSidebarProps,
  'explicitReportKey' | 'mode' | 'mobileNavigation' | 'onClose' | 'hideResizeHandle'
> & {source: MessageSource; messageId: MessageId | undefined};

/** The report of a shown message, which keeps the text once it is downloaded; or a stored one by its key. */
export function ChatReport({source, messageId, ...pane}: ChatReportProps) {
  const message = useMessages(source, messages =>
    findReportWriter(messages, messageId, pane.explicitReportKey),
  );
  const keepText = (report_markdown: string) =>
    source.update(all => all.map(one => (one.id === message?.id ? {...one, report_markdown} : one)));
  return <ReportPreviewSidebar {...pane} message={message} onCacheReportMarkdown={keepText} />;
}
