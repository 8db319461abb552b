import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import {useCallback, useMemo, useRef, useState} from 'react';
import {StyleSheet, View, type ViewStyle} from 'react-native';
import {isDesktop, isPureWeb} from '@/core/platform';
import {MessageList} from '@/device/messageList/MessageList';
import type {MessageListHandle} from '@/device/messageList/MessageList.types';
import {messageKeyOf} from '@/state/workspace/inquiries/messageRows';
import type {InquiryMessage, PageConversation, SelectedInquirer} from '@/state/workspace/inquiries/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {StatusLine} from '@/ui/states/StatusLine';
import {font} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {PageNote} from './conversation/PageNote';
import {TransferNotice} from './conversation/TransferNotice';
import {useScrollAlong, type MessageTarget} from './conversation/useScrollAlong';
import {useTransferHistory} from './conversation/useTransferHistory';
import {InquirerMessageBubble} from './InquirerMessageBubble';
import {InquirerToolbar, type QuickActions} from './InquirerToolbar';
import {READ_ELSEWHERE} from './list/NoInquirers';

/** The last row scrolls clear of the toolbar. */
const TOOLBAR_ROOM = 164;

interface InquirerMessagesProps extends QuickActions {
  /** Oldest first. */
  messages: readonly InquiryMessage[];
  inquirer: SelectedInquirer | null;
  /** There is nothing to show yet. */
  loading: boolean;
  /** How far the inbox page is with it. Only once it is "here" do no messages mean that none were written. */
  conversation?: PageConversation;
  /** It has given nothing older when it was asked. */
  isHistoryWhole?: boolean;
  onLoadMore: () => Promise<void>;
  hasMore?: boolean;
  target?: MessageTarget;
  /** The same for a host that has no record of its own. */
  targetMessageId?: MessageTarget['targetMessageId'];
  /** Keeps what is written to a part of the width. The list scrolls under all of it. */
  column?: ViewStyle;
}

/** A conversation with a buyer, opened at its newest message. */
export function InquirerMessages({inquirer, ...conversation}: InquirerMessagesProps) {
  // By its key, nothing that was typed or asked for one buyer is left when the next one shows.
  if (inquirer) return <Conversation key={inquirer.id} inquirer={inquirer} {...conversation} />;
  return <ChooseInquirer />;
}

/** An empty list says itself why there is nobody to choose. In a browser nobody will ever stand in it. */
function ChooseInquirer() {
  const hasInquirers = useNavigationContext(workspace => workspace.aliInquirers.length > 0);
  if (isPureWeb()) return <EmptyNote text={READ_ELSEWHERE} />;
  return hasInquirers && <EmptyNote text="请选择一个询盘人查看消息" />;
}

function Conversation({
  messages,
  inquirer,
  loading,
  conversation = 'here',
  isHistoryWhole = true,
  onLoadMore,
  hasMore = false,
  target,
  targetMessageId,
  column,
  ...actions
}: InquirerMessagesProps & {inquirer: SelectedInquirer}) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const list = useRef<MessageListHandle>(null);
  const rows = useMemo(() => [...messages].reverse(), [messages]);
  const [toolbarHeight, setToolbarHeight] = useState(0);
  const [isAtEnd, setIsAtEnd] = useState(true);
  const {isRefreshing, loadOlder} = useOlderMessages(hasMore, onLoadMore);
  const isWhole = isHistoryWhole && !hasMore;
  const transfer = useTransferHistory(inquirer.ali_inquirer_id, isWhole && !isRefreshing, onLoadMore);
  const ownTarget = useMemo(() => ({targetMessageId}), [targetMessageId]);
  useScrollAlong(list, rows, target ?? ownTarget);

  const scrollToNewest = useCallback(() => list.current?.scrollToNewest(), []);
  const name = inquirer.inquirer_name;
  const renderRow = useCallback(
    (message: InquiryMessage) => (
      <View style={[styles.row, column]}>
        <InquirerMessageBubble message={message} inquirerName={name} />
      </View>
    ),
    [name, column],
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
    return isWhole ? <StatusLine fontSize={font.xs} text="没有更多数据了" /> : null;
  }

  function emptyNote() {
    if (loading) return <LoadingComponent isModal={false} displayText="加载消息中..." />;
    if (transfer.state !== 'none') return noteAtTop();
    return <EmptyNote text={conversation === 'here' ? '暂无消息记录' : '没有已保存的消息'} />;
  }

  return (
    <View style={styles.conversation}>
      <PageNote conversation={conversation} isLoading={isEmpty && loading} />
      {isEmpty ? (
        <View style={[styles.empty, {paddingBottom: toolbarHeight}]}>{emptyNote()}</View>
      ) : (
        <MessageList
          ref={list}
          rows={rows}
          keyOf={messageKeyOf}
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
      <InquirerToolbar
        {...actions}
        onScrollToBottom={scrollToNewest}
        onHeight={setToolbarHeight}
        column={column}
      />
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
