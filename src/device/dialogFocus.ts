/** Only a browser moves the focus by itself when a dialog opens. */
export function useDialogFocus(): void {}
