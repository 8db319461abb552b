import type {PropsWithChildren} from 'react';
import {GeneralModal, type GeneralModalProps} from './GeneralModal';

/** A title with a cross, over content that may scroll and needs no buttons of the dialog. */
export function ContentDialog({children, ...dialog}: PropsWithChildren<GeneralModalProps>) {
  return (
    <GeneralModal
      singleButton
      showButton={false}
      disableContentTouchDismiss
      {...dialog}
      formContent={children}
    />
  );
}
