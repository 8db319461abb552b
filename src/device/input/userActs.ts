/** On a phone the app's root view hears of every touch. */
export function watchUserActs(_note: () => void): void {}
