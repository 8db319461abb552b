import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import {useCallback, useMemo, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {idOf} from '@/core/ids';
import {isDesktop} from '@/core/platform';
import {MessageList} from '@/device/messageList/MessageList';
import type {MessageListHandle} from '@/device/messageList/MessageList.types';
import type {InquiryMessage, SelectedInquirer} from '@/state/workspace/inquiries/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {StatusLine} from '@/ui/states/StatusLine';
import {font} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {TransferNotice} from './conversation/TransferNotice';
import {useScrollAlong, type MessageTarget} from './conversation/useScrollAlong';
import {useTransferHistory} from './conversation/useTransferHistory';
import {InquirerMessageBubble} from './InquirerMessageBubble';
import {InquirerToolbar, type QuickActions} from './InquirerToolbar';

/** The last row scrolls clear of the toolbar. */
const TOOLBAR_ROOM = 164;

interface InquirerMessagesProps extends QuickActions {
  /** Oldest first. */
  messages: readonly InquiryMessage[];
  inquirer: SelectedInquirer | null;
  /** The first page is on its way. */
  loading: boolean;
  onLoadMore: () => Promise<void>;
  hasMore?: boolean;
  /** The inbox page did not find the conversation. Then no messages need not mean that there is none to answer. */
  isMissing?: boolean;
  target?: MessageTarget;
}

/** A conversation with a buyer, opened at its newest message. */
export function InquirerMessages({inquirer, loading, ...conversation}: InquirerMessagesProps) {
  if (loading) return <LoadingComponent isModal={false} displayText="加载消息中..." />;
  if (!inquirer) return <EmptyNote text="请选择一个询盘人查看消息" />;
  // By its key, nothing that was typed or asked for one buyer is left when the next one shows.
  return <Conversation key={inquirer.id} inquirer={inquirer} {...conversation} />;
}

function Conversation({
  messages,
  inquirer,
  onLoadMore,
  hasMore = false,
  isMissing = false,
  target,
  ...actions
}: Omit<InquirerMessagesProps, 'loading'> & {inquirer: SelectedInquirer}) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const list = useRef<MessageListHandle>(null);
  const rows = useMemo(() => [...messages].reverse(), [messages]);
  const [toolbarHeight, setToolbarHeight] = useState(0);
  const [isAtEnd, setIsAtEnd] = useState(true);
  const {isRefreshing, loadOlder} = useOlderMessages(hasMore, onLoadMore);
  const transfer = useTransferHistory(
    inquirer.ali_inquirer_id,
    !hasMore && !isRefreshing && !isMissing,
    onLoadMore,
  );
  useScrollAlong(list, rows, target);

  const scrollToNewest = useCallback(() => list.current?.scrollToNewest(), []);
  const name = inquirer.inquirer_name;
  const renderRow = useCallback(
    (message: InquiryMessage) => (
      <View style={styles.row}>
        <InquirerMessageBubble message={message} inquirerName={name} />
      </View>
    ),
    [name],
  );

  const isEmpty = rows.length === 0;
  function noteAtTop() {
    if (transfer.state === 'importing')
      return <StatusLine fontSize={font.xs} isBusy text="正在加载历史沟通..." />;
    if (isRefreshing)
      return <StatusLine fontSize={font.xs} isBusy text={isDesktop() ? '加载历史消息中...' : undefined} />;
    if (transfer.state === 'offered') {
      const linkText = isEmpty ? '查看历史沟通' : '查看历史沟通记录';
      return <TransferNotice linkText={linkText} onImport={transfer.importHistory} />;
    }
    if (isEmpty) return <EmptyNote text="暂无消息记录" />;
    return hasMore ? null : <StatusLine fontSize={font.xs} text="没有更多数据了" />;
  }

  const emptyNote = isEmpty && <View style={styles.empty}>{noteAtTop()}</View>;
  if (isEmpty && !isMissing) return emptyNote;
  return (
    <View style={styles.conversation}>
      {emptyNote || (
        <MessageList
          ref={list}
          rows={rows}
          keyOf={idOf}
          renderRow={renderRow}
          header={<View style={styles.header}>{noteAtTop()}</View>}
          spaceBelow={Math.max(TOOLBAR_ROOM + bottom, toolbarHeight)}
          isWide={isDesktop()}
          onAtEndChange={setIsAtEnd}
          {...(isDesktop() ? {onReachOldest: loadOlder} : {onPullAtOldest: loadOlder})}
        />
      )}
      {!isAtEnd && (
        <IconButton
          size={48}
          aria-label="滚动到底部"
          onPress={scrollToNewest}
          style={[styles.toNewest, {bottom: Math.max(220 + bottom, toolbarHeight + 16)}]}
        >
          <ArrowDownToLine size={22} color={Colors.TEXT_1} />
        </IconButton>
      )}
      <InquirerToolbar {...actions} onScrollToBottom={scrollToNewest} onHeight={setToolbarHeight} />
    </View>
  );
}

function useOlderMessages(hasMore: boolean, onLoadMore: () => Promise<void>) {
  const [isRefreshing, run] = useOneAtATime();
  const handleRefresh = () =>
    onLoadMore().catch(error => console.error('[InquirerMessages] handleRefresh error:', error));
  return {isRefreshing, loadOlder: () => void (hasMore && run(handleRefresh))};
}

const styles = StyleSheet.create({
  conversation: {flex: 1},
  empty: {flex: 1, justifyContent: 'center', padding: 16},
  // Of one height whatever it says: a spinner shows at once, and no row moves for it.
  header: {justifyContent: 'center', minHeight: 48, paddingHorizontal: 16},
  row: {paddingHorizontal: 16, paddingBottom: 16},
  toNewest: {
    position: 'absolute',
    right: 16,
    backgroundColor: 'rgba(255, 255, 255, 0.9)',
    boxShadow: '0 2px 12px rgba(15, 17, 21, 0.16)',
  },
});
