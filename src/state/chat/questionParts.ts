import {composerQuoteKey} from './composerQuotes';
import type {ChatFile, ComposerQuote} from './types';

/** Texts that came from different places stand on lines of their own. */
export const joinTexts = (...texts: string[]) => texts.filter(text => text !== '').join('\n');

/** Whether a text stands among what was written as it came there. */
export const standsIn = (written: string, text: string) => `\n${written}\n`.includes(`\n${text}\n`);

type QuestionParts<File> = {text: string; quotes: ComposerQuote[]; files: File[]};

/** What is left without this question, unless the user has made another text of it. */
export function withoutQuestion<File extends Pick<ChatFile, 'key'>>(
  written: QuestionParts<File>,
  {text, quotes, files}: QuestionParts<Pick<ChatFile, 'key'>>,
): QuestionParts<File> {
  if (!standsIn(written.text, text)) return written;
  const quoteKeys = new Set(quotes.map(composerQuoteKey));
  const fileKeys = new Set(files.map(({key}) => key));
  return {
    text: `\n${written.text}\n`.replace(`\n${text}\n`, () => '\n').slice(1, -1),
    quotes: written.quotes.filter(quote => !quoteKeys.has(composerQuoteKey(quote))),
    files: written.files.filter(({key}) => !fileKeys.has(key)),
  };
}
