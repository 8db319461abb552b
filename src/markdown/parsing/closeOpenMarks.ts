import remend from 'remend';

const OPTIONS = {
  linkMode: 'text-only',
  // These two rewrite finished text as well, and a later, longer text would read differently.
  singleTilde: false,
  comparisonOperators: false,
} as const;

// Chinese marks around "**" do not keep it from opening or closing for our parser, but do for the closer. It
// is shown letters of the private area in their place.
const CHINESE_MARK = /[\u2010-\u2027\u3001-\u303f\uff01-\uff0f\uff1a-\uff20\uff3b-\uff40\uff5b-\uff65]/g;
const LATIN_MARK_BEFORE_CHINESE = /[!"%',.:;?](?=\*+[\u3400-\u9fff])/g;
const LATIN_MARK_BEHIND_CHINESE = /([\u3400-\u9fff]\*+)(["'%])/g;
const PRIVATE_LETTER = /[\ue000-\uf8ff]/g;

const hidden = new Map<string, string>();
const shown = new Map<string, string>();

function hide(mark: string) {
  let letter = hidden.get(mark);
  if (!letter) {
    letter = String.fromCharCode(0xe000 + hidden.size);
    hidden.set(mark, letter);
    shown.set(letter, mark);
  }
  return letter;
}

const MAY_BE_OPEN = /[*_~`$<[\-=]/;

/**
 * Marks with which the last line has just begun, after its number if it has one, and a picture without its
 * address. What they will become is not known yet: "*" alone would flash up as a list.
 */
const NEW_MARKS =
  /((?:^|\n)[ \t]*(?:\d{1,9}[.)][ \t]+)?)(?:(?:[-+*>|]|#{1,6})[ \t]+)*(?:[*_~`]{1,3}|--|[-+>|]|#{1,6})?$|!\[[^\]\n]*\]$/;

/** Closes what the end of a text that is still being written leaves open: "**im" reads as "**im**". */
export function closeOpenMarks(unclosed: string): string {
  const text = unclosed.replace(NEW_MARKS, '$1');
  if (!MAY_BE_OPEN.test(text)) return text;
  if (!text.includes('*') || text.search(PRIVATE_LETTER) >= 0) return remend(text, OPTIONS);
  const masked = text
    .replace(CHINESE_MARK, hide)
    .replace(LATIN_MARK_BEFORE_CHINESE, hide)
    .replace(LATIN_MARK_BEHIND_CHINESE, (_all, before: string, mark: string) => before + hide(mark));
  return remend(masked, OPTIONS).replace(PRIVATE_LETTER, letter => shown.get(letter) ?? letter);
}
