const reader = document.createElement('textarea');

/**
 * The browser's own knowledge of names like "&amp;", in place of the parser's list of them. The parser hands over
 * one at a time, from its "&" to its ";". Called by a package: `metro.config.cjs` puts this file before it.
 */
export function decodeHTMLStrict(entity: string): string {
  // A text field runs and loads nothing of what it is given.
  reader.innerHTML = entity;
  const decoded = reader.textContent;
  // Browsers also read the beginning of a longer, unknown name: "&notit;" as "¬it;".
  return decoded.length > 1 && decoded.endsWith(';') ? entity : decoded;
}
