import {useEffect, useRef, useState} from 'react';
import {createDrafts} from '@/core/drafts/createDrafts';
import {aText} from '@/core/readers';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';

/** Over a reload of the page; a dialog that is closed has ended its text. */
const nameDrafts = createDrafts('form.tag', aText);

interface TagNameDialogProps {
  visible: boolean;
  /** Of the tag that is renamed; none for a new one. */
  tagId?: number;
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
  tagId = 0,
  onClose,
  title,
  initialName = '',
  confirmText,
  isBusy,
  onConfirm,
}: TagNameDialogProps) {
  const firstText = () => nameDrafts.read(tagId) ?? initialName;
  const [text, setText] = useState(firstText);
  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) setText(firstText);
  }
  const wasOpen = useRef(false);
  useEffect(() => {
    if (wasOpen.current && !visible) nameDrafts.write(tagId, undefined);
    wasOpen.current = visible;
  }, [visible, tagId]);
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
          blurOnSubmit={false}
          backgroundColor="bg_2"
          value={text}
          onChangeText={typed => {
            setText(typed);
            nameDrafts.write(tagId, typed);
          }}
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
