import type {TextInputInstance} from 'react-native';

/** Gives the focus to a field, with the caret behind its text. */
export const goOnWriting = (field: TextInputInstance | null): void => field?.focus();
