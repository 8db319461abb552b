import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {useChatNameForm} from './useChatNameForm';

interface RenameChatSheetProps {
  /** The chat whose name is edited; undefined while the sheet is closed. */
  chat: Conversation | undefined;
  onClose: () => void;
}

export function RenameChatSheet({chat, onClose}: RenameChatSheetProps) {
  const renameChat = useNavigationContext(workspace => workspace.renameChat);
  const {name, field, save, close} = useChatNameForm({
    chat,
    store: async newName => chat && renameChat(chat.id, newName),
    onClose,
  });
  const isNamed = name.trim() !== '';

  return (
    <GeneralModal
      visible={chat !== undefined}
      onClose={close}
      fromBottom
      title="编辑对话名称"
      confirmText="保存"
      confirmDisabled={!isNamed}
      onConfirm={save}
      formContent={
        <GeneralInput
          {...field}
          onSubmitEditing={() => isNamed && void save()}
          placeholder="对话名称"
          aria-label="对话名称"
          autoFocus
          returnKeyType="done"
        />
      }
    />
  );
}
