/** Marks a text that scrolls. A browser prints all of it, and nothing of the window around it. */
export const printedWhole: object = {};

/** Phones print files, not screens. */
export function printWholeTexts(): void {}
