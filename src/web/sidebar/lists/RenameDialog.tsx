import {useStore} from 'zustand';
import {selectedOnFocus} from '@/device/repairs/selectedOnFocus';
import {renameChat} from '@/state/workspace/chats/conversationRequests';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {useOneAtATime} from '@/ui/useOneAtATime';
import type {ListDialogs} from './listDialogs';

export function RenameDialog({store, actions}: ListDialogs) {
  const {isEditDialogOpen, editingChatId: chatId, editingChatName: name} = useStore(store);
  const setConversations = useNavigationContext(workspace => workspace.setConversations);
  const setSelectedConversation = useNavigationContext(workspace => workspace.setSelectedConversation);
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  // The Enter key does not rest with the button.
  const [, runAlone] = useOneAtATime();

  const close = () =>
    store.setState({isEditDialogOpen: false, editingChatId: undefined, editingChatName: ''});

  function showName(isMeant: (id: number) => boolean) {
    setConversations(chats => chats.map(chat => (isMeant(chat.id) ? {...chat, name} : chat)));
    setSelectedConversation(chat => (chat && isMeant(chat.id) ? {...chat, name} : chat));
  }

  async function save() {
    if (chatId === undefined) return;
    if (chatId <= 0) showName(id => id <= 0);
    else if (name.trim()) {
      if (await renameChat(chatId, name)) showName(id => id === chatId);

      void refreshConversations(false);
    }
    // It may have been closed meanwhile, and opened for another chat.
    if (store.getState().editingChatId === chatId) close();
  }

  const handleSaveChatName = () => runAlone(save);

  return (
    <GeneralModal
      visible={isEditDialogOpen}
      onClose={close}
      title="编辑对话名称"
      description="请输入新的对话名称"
      cancelText="取消"
      confirmText="保存"
      onConfirm={handleSaveChatName}
      formContent={
        <GeneralInput
          type="normal"
          placeholder="请输入新的对话名称"
          autoFocus
          {...selectedOnFocus}
          value={name}
          onChangeText={actions.setEditingChatName}
          onSubmitEditing={handleSaveChatName}
        />
      }
    />
  );
}
