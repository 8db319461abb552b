import {useState} from 'react';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';

interface TagNameDialogProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** What the field holds each time the dialog opens. */
  initialName?: string;
  confirmText: string;
  isBusy: boolean;
  /** Gets the name without the blanks around it, never an empty one. */
  onConfirm: (name: string) => unknown;
}

export function TagNameDialog({
  visible,
  onClose,
  title,
  initialName = '',
  confirmText,
  isBusy,
  onConfirm,
}: TagNameDialogProps) {
  const [text, setText] = useState(initialName);
  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) setText(initialName);
  }
  const name = text.trim();
  const canConfirm = name !== '' && !isBusy;

  return (
    <GeneralModal
      visible={visible}
      onClose={onClose}
      title={title}
      disableContentTouchDismiss
      formContent={
        <GeneralInput
          aria-label="标签名称"
          placeholder="标签名称"
          autoFocus
          backgroundColor="bg_2"
          value={text}
          onChangeText={setText}
          onSubmitEditing={() => canConfirm && onConfirm(name)}
        />
      }
      cancelText="取消"
      confirmText={confirmText}
      confirmDisabled={!canConfirm}
      onConfirm={() => onConfirm(name)}
    />
  );
}
