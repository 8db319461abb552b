/** Only a web page has a spinner of its own until the app draws. */
export const isStartMarkShown = (): boolean => false;
