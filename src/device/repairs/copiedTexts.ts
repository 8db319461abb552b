/** On a phone an answer is copied whole, from its source. */
export function copyTextsAsMeant(): void {}
