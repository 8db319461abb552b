import {Keyboard, TextInput} from 'react-native';

/** Where a layer is on its way. */
export type LayerPhase = 'opening' | 'open' | 'leaving';

/** Only a browser moves the focus by itself when a dialog comes and goes. */
export function useDialogFocus(_phase: LayerPhase): void {}

/** The system's back action reaches a dialog from its first moment on. */
export function useDialogEscape(_isOpen: boolean, _onEscape: (() => void) | undefined): void {}

/** The text field that has the focus, to be compared with another. */
export const focusedField = (): unknown => TextInput.State.currentlyFocusedInput();

/** Whether somebody writes. A field keeps the focus when Android's back key closes the keyboard. */
export const isWriting = (): boolean => Keyboard.isVisible();
