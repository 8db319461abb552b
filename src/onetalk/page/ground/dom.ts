export const wait = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms));

const LOOK_EVERY_MS = 50;

/** False when it has taken too long. */
export async function until(isDone: () => boolean, longestMs: number): Promise<boolean> {
  for (let waited = 0; waited < longestMs && !isDone(); waited += LOOK_EVERY_MS) await wait(LOOK_EVERY_MS);
  return isDone();
}

export const find = <Found extends Element = HTMLElement>(selector: string, within: ParentNode = document) =>
  within.querySelector<Found>(selector);

export const findAll = <Found extends Element = HTMLElement>(
  selector: string,
  within: ParentNode = document,
) => Array.from(within.querySelectorAll<Found>(selector));

/** The element of the first selector that finds one. */
export const findFirst = (selectors: string[], within: ParentNode = document) =>
  selectors.map(selector => find(selector, within)).find(Boolean) ?? null;

/** Nobody who searches types a blank that allows no break. */
const plainTextOf = (element: Element) => element.textContent.replace(/\u00A0/g, ' ').trim();

/** A link whose words are only the beginning of its address would lead nowhere as a text. */
function writeOut(link: Element): void {
  const [address, words] = [attributeOf(link, 'href'), plainTextOf(link)];
  const beginning = words.replace(/(…|\.{3})$/, '');
  if (beginning && beginning !== words && address.includes(beginning)) link.textContent = address;
}

/**
 * With what is no part of an element's own text: the line breaks, without which "DN50" and "200 pcs" would be one
 * number, the signs that the page draws as pictures, and the rest of a shortened address. `lines` are the elements that
 * begin a line.
 */
export function textOf(element?: Element | null, lines = 'br'): string {
  if (!element?.querySelector(`${lines}, img[alt], a[href]`)) return element ? plainTextOf(element) : '';
  const copy = element.cloneNode(true) as Element;
  for (const line of findAll(lines, copy)) line.prepend('\n');
  for (const sign of findAll('img[alt]', copy)) sign.replaceWith(attributeOf(sign, 'alt'));
  findAll('a[href]', copy).forEach(writeOut);
  return plainTextOf(copy);
}

export const attributeOf = (element: Element | null, name: string) => element?.getAttribute(name) ?? '';

/** The record that an attribute holds as JSON. Its members are whatever the page put there. */
export function recordIn<Members>(element: Element | null, name: string): Partial<Members> | undefined {
  try {
    const value: unknown = JSON.parse(attributeOf(element, name));
    return value && typeof value === 'object' ? value : undefined;
  } catch {
    return undefined;
  }
}

/** The record without its empty texts and lists. */
export function filled<Fields extends object>(fields: Fields): Partial<Fields> {
  const kept: Partial<Fields> = {};
  for (const name in fields) {
    const value = fields[name];
    if (Array.isArray(value) ? value.length > 0 : value) kept[name] = value;
  }
  return kept;
}
