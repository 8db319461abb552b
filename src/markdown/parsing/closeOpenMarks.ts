import remend, {isWithinCodeBlock} from 'remend';
import {closeOpenMaths} from './maths';
import {UNDECIDED_START} from './plainBlocks';
import {isPlainRun} from './plainMarks';
import {dropOpenTag} from './tags';

const OPTIONS = {
  linkMode: 'text-only',
  // These two rewrite finished text as well, and a later, longer text would read differently.
  singleTilde: false,
  comparisonOperators: false,
  htmlTags: false,
  katex: false,
} as const;

// Chinese marks around "**" do not keep it from opening or closing for our parser, but do for the closer. It
// is shown letters of the private area in their place.
const CHINESE_MARK = /[\u2010-\u2027\u3001-\u303f\uff01-\uff0f\uff1a-\uff20\uff3b-\uff40\uff5b-\uff65]/g;
const LATIN_MARK_BEFORE_WORD = /[!"%',.:;?](?=\*+[\u3400-\u9fff])|[!%).,:;?](?=\*\*\w)/g;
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

/** What is complete. Where a word stands right within two marks, there is no doubt that they are a pair. */
const CLOSED =
  /`[^`\n]+`|(\*{1,2}|~~)(?=[\dA-Za-z\u3400-\u9fff])[^*~`_[\]\n]*[\dA-Za-z\u3400-\u9fff]\1(?![*~])|\[[^*_~`$<[\]\n]+\]\([^()\s]+\)/g;
const MAY_BE_OPEN = /[*_`$<[]|~~|\n[ \t]*[-=]+[ \t]*$/;
const RUNS = /\*+|_+|~+|\$+/g;

/** What a star that opens something never stands before. */
const AFTER_NOTE = /[\s，。、；：！？）》]/;

/** Hides from the closer the marks that belong to the text, and the stars of notes: "5.00* 起，*不含运费". */
function hidePlainRuns(text: string): string {
  const isOpen = [false, false, false];
  let hasNote = false;
  return text.replace(RUNS, (run, index) => {
    const {length} = run;
    if (run === '$' || isPlainRun(text, index, length)) return run.replace(/./g, hide);
    if (!run.startsWith('*') || length > 2) return run;
    const isNote = /\S/.test(text.charAt(index - 1)) && AFTER_NOTE.test(text.charAt(index + length));
    if (!isOpen[length] && (isNote || (hasNote && length === 1))) {
      hasNote = true;
      return hide(run);
    }
    isOpen[length] = !isOpen[length];
    return run;
  });
}

/** "20[1" would read as "201" for a moment. */
const OPEN_NOTE = /(?:\[\^[^\]\s]*|\[{1,2}\d*|\[\[\d+\]{1,2})$/;

/**
 * Marks with which the last line has just begun, after its number if it has one, and a picture without its
 * address. What they will become is not known yet: "*" alone would flash up as a list.
 */
const NEW_MARKS =
  /((?:^|\n)[ \t]*(?:\d{1,9}[.)][ \t]+)?)(?:(?:[-+*>|]|#{1,6})[ \t]+)*(?:[*_~`]{1,3}|--|[-+>|]|#{1,6})?$|!\[[^\]\n]*\]$/;
/** A number that may begin an item, and marks that may open or close something. */
const LAST_MARKS = /(?:^|\n)[ \t]*(?:\d{1,9}[.)]?|\+[ \t]+[A-Z]{1,3}[ \t]?)$|[*_~`$\\]{1,9}[（【《「『“‘]?$/;

const END = 64;

/** Closes what the end of a text that is still being written leaves open: "**im" reads as "**im**". */
export function closeOpenMarks(unclosed: string): string {
  let text = unclosed.replace(NEW_MARKS, '$1');
  if (/`|~~~/.test(text) && isWithinCodeBlock(text, text.length)) return remend(text, OPTIONS);
  // Looking for the end of a text from its beginning would take most of a piece's time.
  const end = text.slice(-END);
  text =
    text.slice(0, -END) + end.replace(UNDECIDED_START, '$1').replace(LAST_MARKS, '').replace(OPEN_NOTE, '');
  if (!MAY_BE_OPEN.test(text)) return text;
  if (text.includes('<')) text = dropOpenTag(text);
  if (text.includes('$')) text = closeOpenMaths(text);
  let masked = hidePlainRuns(text);
  if (!MAY_BE_OPEN.test(masked.replace(CLOSED, ''))) return text;
  if (!/[*_~$]/.test(text) || text.search(PRIVATE_LETTER) >= 0) return remend(text, OPTIONS);
  if (text.includes('*')) {
    masked = masked
      .replace(CHINESE_MARK, hide)
      .replace(LATIN_MARK_BEFORE_WORD, hide)
      .replace(LATIN_MARK_BEHIND_CHINESE, (_all, before: string, mark: string) => before + hide(mark));
  }
  return remend(masked, OPTIONS).replace(PRIVATE_LETTER, letter => shown.get(letter) ?? letter);
}
