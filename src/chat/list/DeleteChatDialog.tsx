import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {DeletionQuestion} from '@/ui/layers/DeletionQuestion';

interface DeleteChatDialogProps {
  /** The chat that may go; undefined while the dialog is closed. */
  chat: Conversation | undefined;
  onClose: () => void;
}

export function DeleteChatDialog({chat, onClose}: DeleteChatDialogProps) {
  const deleteConversation = useNavigationContext(workspace => workspace.deleteConversation);
  return (
    <DeletionQuestion
      subject={chat}
      title="永久删除对话"
      description="删除后，该对话将不可恢复。确认删除吗？"
      onDelete={async ({id}) => void (await deleteConversation(id))}
      onClose={onClose}
    />
  );
}
