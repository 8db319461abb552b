/** Only a pointer can rest on something. */
export function showWholeTextsOnHover(): void {}
