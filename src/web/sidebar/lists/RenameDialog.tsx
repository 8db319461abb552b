import {useChatNameForm} from '@/chat/list/useChatNameForm';
import {selectedOnFocus} from '@/device/repairs/selectedOnFocus';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';

interface RenameDialogProps {
  /** Undefined while the dialog is closed. */
  chat: Conversation | undefined;
  onClose: () => void;
}

export function RenameDialog({chat, onClose}: RenameDialogProps) {
  const renameChat = useNavigationContext(workspace => workspace.renameChat);
  const {field, save, close} = useChatNameForm({
    chat,
    store: async name => (chat && name.trim() ? renameChat(chat.id, name) : undefined),
    onClose,
  });

  return (
    <GeneralModal
      visible={chat !== undefined}
      onClose={close}
      title="编辑对话名称"
      description="请输入新的对话名称"
      confirmText="保存"
      onConfirm={save}
      formContent={
        <GeneralInput {...field} placeholder="请输入新的对话名称" autoFocus {...selectedOnFocus} />
      }
    />
  );
}
