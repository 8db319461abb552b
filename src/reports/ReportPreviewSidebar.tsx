import X from 'lucide-react-native/icons/x';
import {ActivityIndicator, ScrollView, StyleSheet, Text, View, type ScrollViewInstance} from 'react-native';
import {goneText} from '@/core/request/failureText';
import {printedWhole} from '@/device/repairs/printing';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import {InterruptedNote} from '@/messages/InterruptedNote';
import type {MobileNavigation} from '@/navigation/navigate';
import {useListPlace} from '@/navigation/place/useListPlace';
import {getMessageReportStorageKey, isOwnReport, normalizeReportFileKey} from '@/state/chat/reportKeys';
import {getReportPreviewTitleFromMarkdown} from '@/state/chat/reportTitle';
import type {ChatMessage} from '@/state/chat/types';
import {useOpenFileByKey} from '@/state/destinations/useOpenFileByKey';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ArrowExpand} from '@/ui/icons';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {StatusLine} from '@/ui/states/StatusLine';
import {useRetryByItself} from '@/ui/states/useRetryByItself';
import {font, ms, palette} from '@/ui/tokens';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {useFinalReport, type ReportMode} from './useFinalReport';
import {useFollowEnd} from './useFollowEnd';

export interface ReportPreviewSidebarProps {
  /** Whose report is shown. */
  message?: ChatMessage | null;
  /** The stored file to show; goes before the message's own. */
  explicitReportKey?: string;
  onClose: () => void;
  /** Receives the stored text once it is downloaded, so that it need not be asked for again. */
  onCacheReportMarkdown?: (markdown: string) => void;
  /** "sharing": on the public page of a share link. */
  mode?: ReportMode;
  /** In a sheet, which has neither the grip of a panel nor a tab that closes it. */
  hideResizeHandle?: boolean;
  mobileNavigation?: MobileNavigation | null;
}

/** A report of the assistant: as it is being written, then as it is stored. */
export function ReportPreviewSidebar({
  message,
  explicitReportKey,
  onClose,
  onCacheReportMarkdown,
  mode = 'normal',
  hideResizeHandle = false,
  mobileNavigation,
}: ReportPreviewSidebarProps) {
  const {Colors} = useThemeContext();
  const fileKey = normalizeReportFileKey(getMessageReportStorageKey(message, explicitReportKey));
  /** The message, where it has written this very report. */
  const writer = isOwnReport(message, explicitReportKey) ? message : null;
  const isWriting = Boolean(writer?.report_generating);

  const stored = useFinalReport(fileKey, message?.id, mode, text => writer && onCacheReportMarkdown?.(text));
  // What is held shows at once, while it is compared.
  const held = writer?.report_markdown;
  const content = stored.text || held || writer?.report_preview_markdown || '';
  // Only where an older text shows: without one, the `EmptyState` below asks again by itself.
  useRetryByItself(stored.hasFailed && !stored.isGone && content !== '', stored.retry);
  const place = useListPlace<ScrollViewInstance>(isWriting || !fileKey ? undefined : `report ${fileKey}`);
  const scrolling = useFollowEnd(place.ref, content, isWriting);

  return (
    <View style={styles.pane}>
      <ReportHeader
        content={content}
        fileKey={stored.isGone ? '' : fileKey}
        isSheet={hideResizeHandle}
        onClose={onClose}
        mobileNavigation={mobileNavigation}
      />
      {stored.isLoading && content !== '' && !held && (
        <StatusLine isBusy text="报告加载中..." style={styles.notice} />
      )}
      {stored.hasFailed && content !== '' && (stored.isGone || !held) && (
        <View role="alert" style={styles.notice}>
          <Text style={[styles.noticeText, {color: Colors.RED_DARK}]}>
            {stored.isGone ? goneText('报告') : '下载报告失败，请稍后重试。'}
          </Text>
        </View>
      )}
      <ScrollView
        {...printedWhole}
        ref={place.ref}
        {...scrolling}
        style={styles.body}
        contentContainerStyle={styles.content}
      >
        {content ? (
          <MarkdownComponents content={content} isVerySmallScreen={false} deferMermaidRender={isWriting} />
        ) : stored.isGone ? (
          <EmptyNote text={goneText('报告')} />
        ) : stored.hasFailed ? (
          <EmptyState phase="failed" text="" onRetry={stored.retry} />
        ) : (
          <EmptyReport isComing={isWriting || stored.isLoading} />
        )}
        {isWriting && !!message?.chat_id && <InterruptedNote chatId={message.chat_id} />}
      </ScrollView>
    </View>
  );
}

type ReportHeaderProps = Pick<ReportPreviewSidebarProps, 'onClose' | 'mobileNavigation'> & {
  content: string;
  fileKey: string;
  isSheet: boolean;
};

function ReportHeader({content, fileKey, isSheet, onClose, mobileNavigation}: ReportHeaderProps) {
  const {Colors} = useThemeContext();
  const openFile = useOpenFileByKey(mobileNavigation);
  const [isOpening, runOpening] = useOneAtATime();
  // In a panel the tab bears the title, so there is no head until the report is stored.
  if (!isSheet && fileKey === '') return null;

  const openWhole = async () => {
    // On a phone the page would open under the sheet.
    if ((await openFile(fileKey)) && isSheet) onClose();
  };

  return (
    <View style={[styles.header, {borderColor: Colors.BORDER_1}]}>
      {isSheet && (
        <Text role="heading" numberOfLines={2} style={[styles.title, {color: Colors.TEXT_1}]}>
          {getReportPreviewTitleFromMarkdown(content)}
        </Text>
      )}
      {fileKey !== '' && (
        <GeneralPressable
          aria-busy={isOpening}
          onPress={() => void runOpening(openWhole)}
          style={styles.whole}
        >
          {isOpening ? (
            <ActivityIndicator size={ms(16)} color={Colors.TEXT_1} />
          ) : (
            <ArrowExpand size={ms(16)} color={Colors.TEXT_1} />
          )}
          <Text style={[styles.wholeText, {color: Colors.TEXT_1}]}>全屏</Text>
        </GeneralPressable>
      )}
      {isSheet && (
        <IconButton aria-label="关闭" onPress={onClose}>
          <X size={16} color={Colors.TEXT_1} />
        </IconButton>
      )}
    </View>
  );
}

function EmptyReport({isComing}: {isComing: boolean}) {
  return (
    <StatusLine
      isStacked
      isBusy={isComing}
      text={isComing ? '报告生成中...' : '暂无报告内容'}
      style={styles.empty}
    />
  );
}

const styles = StyleSheet.create({
  pane: {flex: 1, backgroundColor: palette.bg_1},
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: ms(4),
    minHeight: 52,
    paddingLeft: 16,
    paddingRight: 8,
    borderBottomWidth: 1,
  },
  title: {flex: 1, fontSize: font.base, lineHeight: ms(22), fontWeight: '600'},
  whole: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: 44,
    paddingHorizontal: 8,
    borderRadius: 8,
  },
  wholeText: {fontSize: font.sm, lineHeight: ms(20)},
  notice: {justifyContent: 'flex-start', paddingHorizontal: 16, paddingVertical: 10},
  noticeText: {fontSize: font.sm, lineHeight: ms(20)},
  body: {flex: 1},
  content: {padding: 16, paddingBottom: 48, flexGrow: 1},
  empty: {flex: 1, minHeight: 240},
});
