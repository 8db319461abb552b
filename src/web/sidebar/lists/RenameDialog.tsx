import {useStore} from 'zustand';
import {useChatNameForm} from '@/chat/list/useChatNameForm';
import {selectedOnFocus} from '@/device/repairs/selectedOnFocus';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import type {ListDialogs} from './listDialogs';

export function RenameDialog({store}: Pick<ListDialogs, 'store'>) {
  const {isEditDialogOpen, editingChatId: id, editingChatName} = useStore(store);
  const setConversations = useNavigationContext(workspace => workspace.setConversations);
  const setSelectedConversation = useNavigationContext(workspace => workspace.setSelectedConversation);
  const renameChat = useNavigationContext(workspace => workspace.renameChat);

  function nameNewChat(name: string) {
    const withName = <Chat extends Conversation | null>(chat: Chat): Chat =>
      chat && chat.id <= 0 ? {...chat, name} : chat;
    setConversations(chats => chats.map(withName));
    setSelectedConversation(withName);
  }

  const {field, save, close} = useChatNameForm({
    chat: isEditDialogOpen && id !== undefined ? {id, name: editingChatName} : undefined,
    async store(name) {
      if (id === undefined) return undefined;
      if (id > 0) return name.trim() ? renameChat(id, name) : undefined;
      nameNewChat(name);
      return undefined;
    },
    onClose: () => store.setState({isEditDialogOpen: false, editingChatId: undefined, editingChatName: ''}),
  });

  return (
    <GeneralModal
      visible={isEditDialogOpen}
      onClose={close}
      title="编辑对话名称"
      description="请输入新的对话名称"
      cancelText="取消"
      confirmText="保存"
      onConfirm={save}
      formContent={
        <GeneralInput {...field} placeholder="请输入新的对话名称" autoFocus {...selectedOnFocus} />
      }
    />
  );
}
