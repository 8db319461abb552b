import {TextInput} from 'react-native';

/** Only a browser moves the focus by itself when a dialog comes and goes. */
export function useDialogFocus(_isLeaving: boolean): void {}

/** The system's back action reaches a dialog from its first moment on. */
export function useDialogEscape(_isOpen: boolean, _onEscape: (() => void) | undefined): void {}

/** The text field that has the focus, to be compared with another. */
export const focusedField = (): unknown => TextInput.State.currentlyFocusedInput();
