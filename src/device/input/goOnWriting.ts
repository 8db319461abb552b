import type {TextInputInstance} from 'react-native';

/** Only in a browser does another width of the window draw other fields. */
export function keepWriting(): void {}

/** Gives the focus to a field, with the caret behind its text. */
export const goOnWriting = (field: TextInputInstance | null): void => field?.focus();
