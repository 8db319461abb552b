/** Adds rules to the page that the toolkit's styles cannot express. */
export function addStyleRules(rules: string): void {
  document.head.append(Object.assign(document.createElement('style'), {textContent: rules}));
}
