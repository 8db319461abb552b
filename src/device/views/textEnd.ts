import type {RefObject} from 'react';
import type {HostInstance} from 'react-native';

/** The end of a text that grows: what can be added to it between two drawings. */
export interface TextEnd {
  /** For the view that holds the text. */
  box?: RefObject<HostInstance | null>;
  /** Puts words behind the last ones shown, if these are the given ones. Tells whether it did. */
  add: (last: string, words: string) => boolean;
  /** Leaves the text as it was drawn. To be called after each drawing. */
  settle: () => void;
}

/** Here a text grows only by being drawn. */
export const createTextEnd = (): TextEnd => ({add: () => false, settle: () => undefined});
