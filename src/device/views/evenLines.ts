import type {TextProps} from 'react-native';

/** Breaks a text of few lines into lines of about equal length, so that none is left with a single character. */
export const EVEN_LINES: TextProps = {textBreakStrategy: 'balanced'};
