import type {TextProps} from 'react-native';

/** For a text of few lines: all about as long, so that none is left with a single character. */
export const EVEN_LINES: TextProps = {textBreakStrategy: 'balanced'};
