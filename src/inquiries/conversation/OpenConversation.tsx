import {hasOlderMessages} from '@/state/workspace/inquiries/messageLoads';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {InquirerMessages} from '../InquirerMessages';
import type {QuickActions} from '../InquirerToolbar';
import type {MessageTarget} from './useScrollAlong';

/** The conversation that is open in the workspace. Its messages redraw nothing around it. */
export function OpenConversation(props: QuickActions & {target?: MessageTarget}) {
  const messages = useNavigationContext(workspace => workspace.aliMessages);
  const inquirer = useNavigationContext(workspace => workspace.selectedAliInquirer);
  const loading = useNavigationContext(workspace => workspace.aliMessageLoading);
  const hasMore = useNavigationContext(hasOlderMessages);
  const isMissing = useNavigationContext(workspace => workspace.isAliConversationMissing);
  const loadMoreAliMessages = useNavigationContext(workspace => workspace.loadMoreAliMessages);
  return (
    <InquirerMessages
      {...props}
      messages={messages}
      inquirer={inquirer}
      loading={loading}
      isMissing={isMissing}
      onLoadMore={loadMoreAliMessages}
      hasMore={hasMore}
    />
  );
}
