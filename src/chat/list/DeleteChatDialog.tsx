import {formatShortTimestamp} from '@/core/time';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {DeletionQuestion} from '@/ui/layers/DeletionQuestion';
import {lastActivityOf} from './useShownChats';

interface DeleteChatDialogProps {
  /** The chat that may go; undefined while the dialog is closed. */
  chat: Conversation | undefined;
  onClose: () => void;
}

/** Several chats may have one name, most of all that of a new one, so the time tells them apart. */
function describe(chat: Conversation): string {
  const when = formatShortTimestamp(lastActivityOf(chat));
  return `「${chat.name || chat.inquirer_name || '新对话'}」${when ? `（${when}）` : ''}`;
}

export function DeleteChatDialog({chat, onClose}: DeleteChatDialogProps) {
  const deleteConversation = useNavigationContext(workspace => workspace.deleteConversation);
  return (
    <DeletionQuestion
      subject={chat}
      title="永久删除对话"
      description={chat && `将删除${describe(chat)}。删除后，该对话将不可恢复。确认删除吗？`}
      onDelete={async ({id}) => void (await deleteConversation(id))}
      onClose={onClose}
    />
  );
}
