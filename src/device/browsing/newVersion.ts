/**
 * Loads the page again, at its place, where the site has another version by now. Tells whether it does.
 * An installed app carries all of its scripts.
 */
export const loadNewVersion = (): Promise<boolean> => Promise.resolve(false);
