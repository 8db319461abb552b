const wish = matchMedia('(prefers-reduced-motion: reduce)');

export const wantsLessMotion = (): boolean => wish.matches;
