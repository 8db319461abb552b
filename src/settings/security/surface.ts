/** Where the account is managed: the phone's page, or the wide window's dialog. */
export type Surface = 'page' | 'dialog';

/** The dialog passes on the backend's reason; the page has a fixed text for each step. */
export const reasonOn = (surface: Surface, error: string | undefined, pageText: string): string =>
  (surface === 'dialog' && error) || pageText;
