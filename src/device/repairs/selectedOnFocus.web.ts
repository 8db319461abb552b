import type {TextInputProps} from 'react-native';

/** The toolkit selects a moment after the focus, and what was typed in between would be replaced too. */
export const selectedOnFocus: Pick<TextInputProps, 'selectTextOnFocus' | 'onFocus'> = {
  onFocus: ({target}) => (target as unknown as HTMLInputElement).select(),
};
