import {ms} from '@/ui/tokens';

/** The messages and the composer, with 16 on either side, grow no wider than this. */
export const COLUMN_WIDTH = 1032;
/** Free above the oldest message, where the header floats. */
export const HEADER_ROOM = 46;
/** Free below the newest message, where the composer floats. One that has grown takes more. */
export const roomBelow = (composerHeight: number): number =>
  Math.max(ms(220), Math.ceil(composerHeight) + 40);
