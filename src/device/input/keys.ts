/** A phone has no Escape key; its back action is heard by the screens. */
export function useEscape(_isActive: boolean, _onEscape: () => void): void {}

/** The properties by which a focused view hears the left (-1) and right (1) arrow keys. */
export const onArrowKeys = (_onStep: (direction: -1 | 1) => void): object => ({});
