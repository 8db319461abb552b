/** Where the account is managed: the phone's page, or the wide window's dialog. */
export type Surface = 'page' | 'dialog';
