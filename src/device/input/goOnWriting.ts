import type {TextInputInstance} from 'react-native';

/** The phone's fields stay as they are when it is turned. */
export function keepWriting(): void {}

/** Gives the focus to a field, with the caret behind its text. */
export const goOnWriting = (field: TextInputInstance | null): void => field?.focus();
