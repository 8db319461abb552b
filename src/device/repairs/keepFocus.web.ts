import type {ViewProps} from 'react-native';

/** A browser takes the focus away with the press itself, before anything hears of it. */
export const keepFocus = {
  onMouseDown: (event: {preventDefault: () => void}) => event.preventDefault(),
} as ViewProps;
