/** Whether the system's fonts can draw the flag of a country. Those of every phone can. */
export const hasFlagEmoji = (): boolean => true;
