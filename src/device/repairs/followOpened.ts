/** Only a browser has lists beside what they open. */
export const followOpened = (): void => {};
