import type {ViewStyle} from 'react-native';
import {hasOlderMessages} from '@/state/workspace/inquiries/messageLoads';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {InquirerMessages} from '../InquirerMessages';
import type {QuickActions} from '../InquirerToolbar';
import {useFollowConversation} from './useFollowConversation';
import type {MessageTarget} from './useScrollAlong';

/** The conversation that is open in the workspace. Its messages redraw nothing around it. */
export function OpenConversation(props: QuickActions & {target?: MessageTarget; column?: ViewStyle}) {
  const messages = useNavigationContext(workspace => workspace.aliMessages);
  const inquirer = useNavigationContext(workspace => workspace.selectedAliInquirer);
  const loading = useNavigationContext(workspace => workspace.aliMessageLoading);
  const hasMore = useNavigationContext(hasOlderMessages);
  const conversation = useNavigationContext(workspace => workspace.aliConversation);
  const isHistoryWhole = useNavigationContext(workspace => workspace.isAliHistoryWhole);
  const loadMoreAliMessages = useNavigationContext(workspace => workspace.loadMoreAliMessages);
  useFollowConversation();
  return (
    <InquirerMessages
      {...props}
      messages={messages}
      inquirer={inquirer}
      loading={loading}
      conversation={conversation}
      isHistoryWhole={isHistoryWhole}
      onLoadMore={loadMoreAliMessages}
      hasMore={hasMore}
    />
  );
}
