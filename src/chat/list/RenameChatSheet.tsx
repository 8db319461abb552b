import {useEffect, useRef, useState} from 'react';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {useOneAtATime} from '@/ui/useOneAtATime';

interface RenameChatSheetProps {
  /** The chat whose name is edited; undefined while the sheet is closed. */
  chat: Conversation | undefined;
  onClose: () => void;
}

export function RenameChatSheet({chat, onClose}: RenameChatSheetProps) {
  const renameChat = useNavigationContext(workspace => workspace.renameChat);
  const {fields, change, end} = useFormDraft(`chatName.${chat?.id}`, {name: chat?.name ?? ''});
  const {name} = fields;
  const [refusal, setRefusal] = useState<string>();
  // The button is disabled while the name is being stored; the Enter key has to be held back as well.
  const [, runAlone] = useOneAtATime();
  const isNamed = name.trim() !== '';
  const shown = useRef(chat);
  useEffect(() => {
    shown.current = chat;
  }, [chat]);

  const handleCancelEdit = () => {
    end();
    setRefusal(undefined);
    onClose();
  };

  const handleSaveConversationName = () =>
    runAlone(async () => {
      if (!chat || !isNamed) return;
      setRefusal(undefined);
      const reason = await renameChat(chat.id, name);
      // It may have been closed meanwhile, and opened for another chat.
      if (shown.current !== chat) return;
      if (reason) setRefusal(reason);
      else handleCancelEdit();
    });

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
          onChangeText={typed => change({name: typed})}
          placeholder="对话名称"
          aria-label="对话名称"
          type="normal"
          autoFocus
          returnKeyType="done"
          showError={refusal !== undefined}
          errorMessage={refusal}
          onSubmitEditing={handleSaveConversationName}
        />
      }
    />
  );
}
