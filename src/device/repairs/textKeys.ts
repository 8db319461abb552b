/** A phone's texts are scrolled by hand. */
export function letKeysScrollTexts(): void {}
