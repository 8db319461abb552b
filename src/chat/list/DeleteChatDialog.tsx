import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {DeletionDialog} from '@/ui/layers/DeletionDialog';

export interface DeleteChatDialogProps {
  /** The chat that may go; undefined while the dialog is closed. */
  chat: Conversation | undefined;
  onClose: () => void;
}

export function DeleteChatDialog({chat, onClose}: DeleteChatDialogProps) {
  const deleteConversation = useNavigationContext(workspace => workspace.deleteConversation);
  return (
    <DeletionDialog
      visible={chat !== undefined}
      onClose={onClose}
      title="永久删除对话"
      description="删除后，该对话将不可恢复。确认删除吗？"
      onConfirm={async () => {
        if (!chat) return;
        await deleteConversation(chat.id);
        onClose();
      }}
    />
  );
}
