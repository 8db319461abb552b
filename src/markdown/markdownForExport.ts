import type {Token} from 'markdown-it';
import {splitAtLinks} from './addresses';
import {diagramWords} from './diagram/diagramWords';
import {isDiagram} from './diagram/isDiagram';
import {readTokens} from './parsing/parseMarkdown';
import {placeDigits} from './parsing/tags';
import {normalizeMarkdownContent} from './normalizeMarkdownContent';

/** A text for readers that know only the common rules: each character of it that may be a mark is escaped. */
const escape = (text: string) =>
  text.replace(/[\\`*_~^$[\]<]/g, '\\$&').replace(/^(?:[>+]|[-=]+(?!\S))/gm, '\\$&');

/** Other readers take a site's address for a link only in brackets. */
const writeText = (text: string) =>
  splitAtLinks(text)
    .map(part => (part.url === part.text ? `<${part.url}>` : escape(part.text)))
    .join('');

const addressOf = (link: Token | undefined) => String(link?.attrGet('href'));
/** Other readers find the address by its text. */
const isBare = (link: Token | undefined) => !!link?.markup && !addressOf(link).startsWith('tel:');

/** Writes what the parser has read of a text, so that any other reader reads the same. */
function writeTokens(tokens: readonly Token[]): string {
  let link: Token | undefined;
  return tokens
    .map(token => {
      const {type, content, markup} = token;
      switch (type) {
        case 'text':
          if (!link) return writeText(content);
          return isBare(link) ? content : escape(content);
        case 'code_inline':
          return markup + content + markup;
        case 'link_open':
          link = token;
          return isBare(link) ? '<' : '[';
        case 'link_close': {
          const end = isBare(link) ? '>' : `](${addressOf(link)})`;
          link = undefined;
          return end;
        }
        case 'image':
          return `![${escape(content)}](${token.attrGet('src')})`;
        case 'softbreak':
        case 'hardbreak':
          return '\n';
        default:
          return markup || content;
      }
    })
    .join('');
}

/** Needs a blank line before it, where it would else go on with the paragraph above. */
const STARTS_APART = new Set([
  'bullet_list_open',
  'ordered_list_open',
  'heading_open',
  'table_open',
  'blockquote_open',
  'fence',
  // Else it would make a heading of the line above.
  'hr',
]);

const isDrawn = (token: Token | undefined) => token?.type === 'fence' && isDiagram(token.info.trim());

/**
 * Markdown for other readers, which know only its common rules: what the app shows as text is escaped, and lines
 * and numbers stay as they are.
 */
export function markdownForExport(markdown: string): string {
  const text = normalizeMarkdownContent(markdown)
    .replace(/\r\n?/g, '\n')
    .replace(/<(su[bp])>([^<\n]*)<\/\1>/g, (_all, place: 'sup' | 'sub', digits: string) =>
      placeDigits(digits, place),
    );
  const lines = text.split('\n');
  const above = new Map<number, string>();
  let tokens: Token[];
  try {
    tokens = readTokens(text);
  } catch (error) {
    console.error('Failed to read markdown for an export', error);
    return markdown;
  }

  /** Cells do not say where they stand: the line of their row, and where in it the next one begins. */
  let rowLine = 0;
  let cellsFrom = 0;
  let lastNumber = 0;
  const writeLines = ({children, content, map}: Token, isCell: boolean, isParagraph: boolean) => {
    const inCell = (part: string) => (isCell ? part.replaceAll('|', '\\|') : part);
    const written = writeTokens(children ?? []).split('\n');
    const parts = content.split('\n');
    parts.forEach((part, index) => {
      const row = (map?.[0] ?? rowLine) + index;
      const line = lines[row] ?? '';
      // Only the cell that holds the surplus ones of its row has bars that are not escaped.
      const old = line.includes(inCell(part), cellsFrom) ? inCell(part) : part;
      const next = inCell(written[index] ?? '');
      const at = isCell ? line.indexOf(old, cellsFrom) : line.lastIndexOf(old);
      if (at < 0) return;
      const isBroken = isParagraph && index < parts.length - 1 && !/(?: {2}|\\)$/.test(line);
      lines[row] = line.slice(0, at) + next + line.slice(at + old.length) + (isBroken ? '  ' : '');
      cellsFrom = at + next.length;
    });
  };

  tokens.forEach((token, index) => {
    const {type, map, level} = token;
    const before = tokens[index - 1]?.type;
    if (type === 'tr_open') {
      rowLine = map?.[0] ?? 0;
      cellsFrom = 0;
    }
    if (type === 'inline')
      writeLines(token, before === 'th_open' || before === 'td_open', before === 'paragraph_open');
    if (!map) return;
    if (isDrawn(token)) {
      // In the place of the program text, which other readers would print.
      const margin = /^[\s>]*/.exec(lines[map[0]]!)?.[0] ?? '';
      const words = diagramWords(token.content).map(text => `${margin}- ${escape(text)}`);
      // Two lists in a row would be one.
      const next = tokens[index + 1];
      if (before === 'bullet_list_close') words.unshift(`${margin}&nbsp;`, '');
      if (isDrawn(next) || next?.type === 'bullet_list_open') words.push('', `${margin}&nbsp;`);
      lines.fill('', map[0], map[1]);
      lines[map[0]] = words.join('\n');
    }
    if (level === 0 && STARTS_APART.has(type) && map[0] > 0 && lines[map[0] - 1]!.trim())
      above.set(map[0], '\n');
    if (type === 'list_item_open' && level === 1) {
      const number = Number(token.info);
      const isFirst = before === 'ordered_list_open';
      // Readers count on from the first number. A new list begins with its own.
      if (token.info && !isFirst && number !== lastNumber + 1 && number !== lastNumber) {
        above.set(map[0], '\n<!-- -->\n\n');
      }
      lastNumber = number;
    }
  });
  return lines.map((line, row) => (above.get(row) ?? '') + line).join('\n');
}
