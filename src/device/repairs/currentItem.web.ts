/** In a browser a button cannot be selected. */
export const tellCurrent = (current: boolean | 'page') => ({'aria-current': current});
