import type {TextInputProps} from 'react-native';

/** Properties of a field whose whole text is selected as it takes the focus, so that typing replaces it. */
export const selectedOnFocus: Pick<TextInputProps, 'selectTextOnFocus' | 'onFocus'> = {
  selectTextOnFocus: true,
};
