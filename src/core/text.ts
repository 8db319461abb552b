const INBOX = '收件箱';

/** The name to show for a mailbox whose name came in the modified UTF-7 of mail servers. */
export function decodeImapUtf7(name: string): string {
  if (name === 'INBOX') return INBOX;
  try {
    return name.replace(/&([^-]*)-/g, (_run, coded: string) => (coded ? decodeRun(coded) : '&'));
  } catch {
    // A malformed name is still better read raw than not shown.
    return name;
  }
}

/** One run: base64 with "," for "/", of UTF-16 units, high byte first. */
function decodeRun(coded: string): string {
  const bytes = atob(coded.replaceAll(',', '/'));
  if (bytes.length % 2 === 1) throw new Error('A character is cut in half');
  let text = '';
  for (let i = 0; i < bytes.length; i += 2) {
    text += String.fromCharCode((bytes.charCodeAt(i) << 8) | bytes.charCodeAt(i + 1));
  }
  return text;
}

/**
 * The digits in the field of a one-time code, typed in the full width of Chinese signs, too. A pasted message holds
 * other numbers beside the code: six digits on their own are it, unless the field held them before.
 */
export function codeDigits(text: string, held = ''): string {
  const numbers = text.normalize('NFKC').split(/\D+/);
  return numbers.find(number => number.length === 6 && number !== held) ?? numbers.join('');
}

/** What a search compares: it minds neither capitals nor how many blanks stand between two words. */
export const searchFormOf = (text: string | null | undefined): string =>
  (text ?? '').trim().toLowerCase().replace(/\s+/g, ' ');

/** The letter of an avatar: the first character that a reader sees as one, in capitals where it is a Latin letter. */
export function getFirstCharacter(name: string | null | undefined): string {
  const trimmed = name?.trim();
  if (!trimmed) return '';
  const first = firstGrapheme(trimmed);
  return /^[a-z]$/.test(first) ? first.toUpperCase() : first;
}

/** A Latin or Chinese character that nothing behind it joins: most names begin so. */
const LONE_FIRST = /^[ -~\u3400-\u9fff](?=[ -~\u3400-\u9fff]|$)/;

// Made once, and only for a name that needs it: making it takes a slow phone longer than drawing a screen.
let segmenter: Intl.Segmenter | undefined;

function firstGrapheme(text: string): string {
  if (LONE_FIRST.test(text)) return text.charAt(0);
  if (typeof Intl !== 'undefined' && 'Segmenter' in Intl) {
    segmenter ??= new Intl.Segmenter();
    const [first] = segmenter.segment(text);
    if (first) return first.segment;
  }
  return String.fromCodePoint(text.codePointAt(0) ?? 0);
}
