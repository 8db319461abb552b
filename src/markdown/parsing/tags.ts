// Only tags that format a text are read as such: "<First Name>" and "<Address>" are places to fill in.
const NAMES = `
  a abbr b big blockquote br center code dd del details div dl dt em font h1 h2 h3 h4 h5 h6 hr i img ins kbd li mark
  ol p pre q s small span strike strong sub summary sup table tbody td tfoot th thead tr tt u ul`
  .trim()
  .split(/\s+/);
const KNOWN_TAG = new RegExp(
  `^(?:</?(?:${NAMES.join('|')})(?=\\s*/?>|\\s+(?:[a-z-]+\\s*=|open\\b|nowrap\\b))|<!--)`,
);
/** "<https://www.acme.de>" begins like a tag. */
const BEGINNINGS = [...NAMES, 'https', 'mailto', 'tel'];
const OPEN_TAG = /<(?:!-.*|(?:https?|mailto|tel):[!-;=?-~]*|\/?([a-z][a-z\d]*)?(\s[^<>]*|\/)?)$/;

export const isTag = (text: string, pos: number) => KNOWN_TAG.test(text.slice(pos, pos + 40));

/** Without the tag, or the address in such brackets, that has just begun at its end. */
export function dropOpenTag(text: string): string {
  const tag = OPEN_TAG.exec(text);
  if (!tag) return text;
  const [, name = '', attributes] = tag;
  const mayBeTag = attributes ? NAMES.includes(name) : BEGINNINGS.some(known => known.startsWith(name));
  return mayBeTag ? text.slice(0, tag.index) : text;
}

const RAISED = '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻';
const LOWERED = '₀₁₂₃₄₅₆₇₈₉₊₋';

/** "6" within "10<sup>6</sup>" as "⁶": without its place it would make another number. */
export const placeDigits = (text: string, place: 'sup' | 'sub') =>
  text.replace(/[\d+-]/g, digit => (place === 'sup' ? RAISED : LOWERED)['0123456789+-'.indexOf(digit)]!);

/** What a tag leaves in a text: cells and paragraphs stay apart. */
export function textOfTag(tag: string): string {
  if (/^<\/t[dh]\b/.test(tag)) return ' ';
  return /^<\/(?:blockquote|dd|div|dt|h[1-6]|li|p|pre|summary|table|tr)\b/.test(tag) ? '\n' : '';
}
