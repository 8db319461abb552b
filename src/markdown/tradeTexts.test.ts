import MarkdownIt from 'markdown-it';
import cjkFriendly from 'markdown-it-cjk-friendly';
import {TRADE_TEXTS} from '@/testing/markdownTexts';
import {markdownForExport} from './markdownForExport';
import {normalizeMarkdownContent} from './normalizeMarkdownContent';
import {readMarkdown, type ReadMarkdown} from './parsing/readMarkdown';
import {markdownToPlainText, plainTextOf} from './plainText';

const cases = TRADE_TEXTS.map(([written, shown = written]) => ({written, shown}));

it.each(cases)('reads $written', ({written, shown}) => {
  expect(markdownToPlainText(written)).toBe(shown);
});

/**
 * Brackets go when a link's address begins behind them, and the address shows when it is whole. A star or dollar sign
 * goes when the second one comes, and a table's row has all its cells from the beginning.
 */
const isFlowing = (part: string, whole: string) => {
  const bare = (text: string) => text.replace(/[[\]]|~~| ?\([^()]*\)?$/g, '');
  const row = part.replace(/(?: \| )+$/, '');
  const begun = row.replace(/[*_$]+(?=[^*_$]*$)/, '');
  return [row, begun].some(one => whole.startsWith(one) || bare(whole).startsWith(bare(one)));
};

it.each(cases)('never shows anything else while it is written: $written', ({written, shown}) => {
  let read: ReadMarkdown | undefined;
  for (let end = 1; end <= written.length; end++) {
    read = readMarkdown(normalizeMarkdownContent(written.slice(0, end)), read);
    const part = plainTextOf(read.children);
    expect({part, isFlowing: isFlowing(part, shown)}).toEqual({part, isFlowing: true});
  }
});

/** What another reader of markdown shows, without blanks, and without the marks of lists and formulas. */
const lettersOf = (text: string) => text.replace(/^(?:•|\d+\.) |[$|\s]/gm, '');
function readElsewhere(markdown: string) {
  const text = new MarkdownIt({html: true})
    .use(cjkFriendly)
    .render(markdown)
    .replace(/<a href="(?:mailto:|tel:)?([^"]*)">(.*?)<\/a>/g, (_all, address: string, words: string) =>
      address.includes(words) ? words : `${words}(${address})`,
    )
    .replace(/<[^>]*>/g, '');
  return text
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('&quot;', '"')
    .replaceAll('&amp;', '&');
}

it.each(cases)('is exported for any reader of markdown: $written', ({written, shown}) => {
  expect(lettersOf(readElsewhere(markdownForExport(written)))).toBe(lettersOf(shown));
});
