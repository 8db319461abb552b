import {useState} from 'react';
import {renameChat} from '@/state/workspace/chats/conversationRequests';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';

export interface RenameChatSheetProps {
  /** The chat whose name is edited; undefined while the sheet is closed. */
  chat: Conversation | undefined;
  onClose: () => void;
}

export function RenameChatSheet({chat, onClose}: RenameChatSheetProps) {
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  // Undefined until something is typed.
  const [draft, setDraft] = useState<string>();
  const name = draft ?? chat?.name ?? '';
  const isNamed = name.trim() !== '';

  const handleCancelEdit = () => {
    setDraft(undefined);
    onClose();
  };

  const handleSaveConversationName = async () => {
    if (!chat || !isNamed) return;
    handleCancelEdit();
    if (await renameChat(chat.id, name)) await refreshConversations(false);
  };

  return (
    <GeneralModal
      visible={chat !== undefined}
      onClose={handleCancelEdit}
      fromBottom
      title="编辑对话名称"
      confirmText="保存"
      confirmDisabled={!isNamed}
      onConfirm={handleSaveConversationName}
      formContent={
        <GeneralInput
          value={name}
          onChangeText={setDraft}
          placeholder="对话名称"
          aria-label="对话名称"
          type="normal"
          autoFocus
          returnKeyType="done"
          onSubmitEditing={() => void handleSaveConversationName()}
        />
      }
    />
  );
}
