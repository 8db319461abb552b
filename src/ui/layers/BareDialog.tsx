import type {PropsWithChildren} from 'react';
import {GeneralModal, type GeneralModalProps} from './GeneralModal';

/** The card alone, for content that brings its own title, spacing and buttons. */
export function BareDialog({children, ...dialog}: PropsWithChildren<GeneralModalProps & {label: string}>) {
  return <GeneralModal showButton={false} contentPadding={0} {...dialog} formContent={children} />;
}
