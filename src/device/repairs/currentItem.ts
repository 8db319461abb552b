/** Which row is open, or which page. The phone's screen readers know no current item, only selected ones. */
export const tellCurrent = (current: boolean | 'page'): object => ({'aria-selected': Boolean(current)});
