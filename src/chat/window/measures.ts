/** The messages and the composer, with 16 on either side, grow no wider than this. */
export const COLUMN_WIDTH = 1032;
/** Free above the oldest message, where the header floats. */
export const HEADER_ROOM = 46;
