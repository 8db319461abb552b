/** Only a browser moves the focus by itself when a dialog comes and goes. */
export function useDialogFocus(_isLeaving: boolean): void {}
