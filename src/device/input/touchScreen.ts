/** Whether the user points with a finger. */
export const isTouchScreen = (): boolean => true;
