export const isTouchScreen = (): boolean => matchMedia('(hover: none)').matches;
