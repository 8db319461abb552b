import {composerQuoteKey} from './composerQuotes';
import type {ChatFile, Question} from './types';

/** Texts that came from different places stand on lines of their own. */
export const joinTexts = (...texts: string[]) => texts.filter(text => text !== '').join('\n');

/** Whether a text stands among what was written as it came there. */
export const standsIn = (written: string, text: string) => `\n${written}\n`.includes(`\n${text}\n`);

/** Takes a text out where it stands so. */
export const withoutLines = (written: string, text: string) =>
  `\n${written}\n`.replace(`\n${text}\n`, () => '\n').slice(1, -1);

export const fileKey = ({key}: Pick<ChatFile, 'key'>) => key;

export function without<Other, Row extends Other>(
  rows: Row[],
  others: Other[],
  keyOf: (row: Other) => string,
): Row[] {
  const keys = new Set(others.map(keyOf));
  return rows.filter(row => !keys.has(keyOf(row)));
}

type Words = Pick<Question, 'text' | 'quotes'>;
type QuestionParts<File> = Words & {files: File[]};

/** Whether this question stands there as it came. The same words about another company are another one. */
export const holdsQuestion = (written: Words, {text, quotes}: Words): boolean =>
  standsIn(written.text, text) && without(quotes, written.quotes, composerQuoteKey).length === 0;

/** What is left without this question, unless the user has made another one of it. */
export function withoutQuestion<File extends Pick<ChatFile, 'key'>>(
  written: QuestionParts<File>,
  question: QuestionParts<Pick<ChatFile, 'key'>>,
): QuestionParts<File> {
  if (!holdsQuestion(written, question)) return written;
  const {text, quotes, files} = question;
  return {
    text: withoutLines(written.text, text),
    quotes: without(written.quotes, quotes, composerQuoteKey),
    files: without(written.files, files, fileKey),
  };
}
