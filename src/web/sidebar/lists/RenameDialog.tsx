import {useState} from 'react';
import {useStore} from 'zustand';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {selectedOnFocus} from '@/device/repairs/selectedOnFocus';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {useOneAtATime} from '@/ui/useOneAtATime';
import type {ListDialogs} from './listDialogs';

export function RenameDialog({store}: Pick<ListDialogs, 'store'>) {
  const {isEditDialogOpen, editingChatId: chatId, editingChatName} = useStore(store);
  const {fields, change, end} = useFormDraft(`chatName.${chatId}`, {name: editingChatName});
  const {name} = fields;
  const setConversations = useNavigationContext(workspace => workspace.setConversations);
  const setSelectedConversation = useNavigationContext(workspace => workspace.setSelectedConversation);
  const renameChat = useNavigationContext(workspace => workspace.renameChat);
  const [refusal, setRefusal] = useState<string>();
  // The button waits by itself while it saves; Enter must wait, too.
  const [, runAlone] = useOneAtATime();

  function close() {
    setRefusal(undefined);
    end();
    store.setState({isEditDialogOpen: false, editingChatId: undefined, editingChatName: ''});
  }

  function nameNewChat() {
    const withName = <Chat extends Conversation | null>(chat: Chat): Chat =>
      chat && chat.id <= 0 ? {...chat, name} : chat;
    setConversations(chats => chats.map(withName));
    setSelectedConversation(withName);
  }

  async function save() {
    if (chatId === undefined) return;
    setRefusal(undefined);
    let reason: string | undefined;
    if (chatId <= 0) nameNewChat();
    else if (name.trim()) reason = await renameChat(chatId, name);
    // It may have been closed meanwhile, and opened for another chat.
    if (store.getState().editingChatId !== chatId) return;
    if (reason) setRefusal(reason);
    else close();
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
          onChangeText={typed => change({name: typed})}
          onSubmitEditing={handleSaveChatName}
          showError={refusal !== undefined}
          errorMessage={refusal}
        />
      }
    />
  );
}
