import MarkdownIt, {type StateBlock, type StateInline} from 'markdown-it';
import {isAddress} from '../addresses';
import {countColumns} from './closeOpenTable';
import {pairMarks, readMarks} from './marks';
import {blockMaths, inlineMaths, lineAt} from './maths';
import {isTag} from './tags';

// Sellers write "60*40 cm", "耳机*1" and "138****8000" in the middle of markdown. Where a text can be read in two ways
// its marks stay: a star too many harms nobody, a star too few changes a quantity. This is what differs from elsewhere:
//
// - "*", "_", "__" and "***" mark words only at their edges: outside is the line's end, a blank, a bracket or a mark of
//   the sentence. Before a number only the line's beginning or a bracket will do: "支架 *2".
// - "**" and "~~" may stand between letters, as Chinese has no blanks, but not between digits: "10**6".
// - Longer runs mark nothing: "电话：____".
// - ">" begins a quotation only with a blank behind it, and before a number neither in a list nor below another line.
//   "+" never begins a list.
// - "[USD](含税)" is a link only if the parentheses hold an address, and "<name>" a tag only if it formats texts.
// - "$…$" is a formula only if it looks like one and could be no price: maths.ts.
// - "\\" before a word begins a path, and "--" below a line a signature: they protect nothing and make no heading.
// - What a table's row has beyond its header stays in its last cell: "|" may be part of a name.

export const parser = new MarkdownIt({html: true});
// Links may be keys of files, which are looked up as they are written. Nothing here opens an address by itself.
parser.normalizeLink = url => url;
parser.validateLink = () => true;
parser.normalizeLinkText = url => url.replace(/^(?:mailto|tel):/i, '');
// "[SKU]: A-304" is no address of a reference, and what stands between tags is part of the text.
parser.block.ruler.disable(['reference', 'html_block', 'lheading']);
const endsParagraphs = {alt: ['paragraph', 'blockquote', 'list']};
parser.block.ruler.before('fence', 'maths', blockMaths, endsParagraphs);

parser.inline.ruler.before('escape', 'maths', inlineMaths);

parser.inline.ruler.disable(['emphasis', 'strikethrough']);
parser.inline.ruler.before('link', 'marks', readMarks);
parser.inline.ruler2.disable(['balance_pairs', 'emphasis', 'strikethrough']);
parser.inline.ruler2.before('fragments_join', 'pair_marks', pairMarks);

const SHORT_LINK = /\[[^[\]\n]*\]\(([^()\s]*)\)/y;
/** "\\192.168.1.10\share", but in "C:\\Users" the first protects the second. */
const PATH_START = /(?:^|[^\w\\:]):?\\\\[\p{L}\d]$/u;

/** "[USD](含税)" is no link, "<HS:848180>" neither, and "<First Name>" no tag. */
function isPlainSign({src, pos}: StateInline): boolean {
  if (src[pos] === '\\') return PATH_START.test(src.slice(Math.max(pos - 2, 0), pos + 3));
  if (src[pos] === '<') return !isTag(src, pos) && !/^<(?:https?|mailto|tel):/i.test(src.slice(pos, pos + 8));
  SHORT_LINK.lastIndex = pos;
  const address = SHORT_LINK.exec(src)?.[1];
  return !!address && !isAddress(address);
}

parser.inline.ruler.before('escape', 'plain_sign', (state, silent) => {
  // The note "[^1]" reads "[1]".
  const isNote = state.src.startsWith('[^', state.pos);
  if (!isNote && !isPlainSign(state)) return false;
  if (!silent) state.pending += state.src[state.pos];
  state.pos += isNote ? 2 : 1;
  return true;
});

// Behind "20", the source "[1](https://…)" would read "201".
parser.inline.ruler2.push('numbered_source', ({tokens}) => {
  tokens.forEach((token, index) => {
    const isWhole = tokens[index - 1]?.type === 'link_open' && tokens[index + 1]?.type === 'link_close';
    if (isWhole && /^\d{1,3}$/.test(token.content)) token.content = `[${token.content}]`;
  });
  return false;
});

/** Lets one of the parser's own rules read only up to a line; up to its first one means not at all. */
function limitRule(
  name: string,
  alt: string[],
  endOf: (state: StateBlock, line: number, end: number) => number,
  complete?: (state: StateBlock, firstToken: number) => void,
) {
  const [rule] = new MarkdownIt('zero').enable(name).block.ruler.getRules('');
  parser.block.ruler.at(
    name,
    (state, line, endLine, silent) => {
      const end = endOf(state, line, endLine);
      const firstToken = state.tokens.length;
      const isRead = end > line && rule!(state, line, end, silent);
      if (isRead && !silent) complete?.(state, firstToken);
      return isRead;
    },
    {alt},
  );
}

// The parser fills short rows up, so that 2 kB of text can make 65,000 cells. A text that has made far more than it
// spells out gets no further table: the rest of it stands as it is written.
const FREE_TOKENS = 50_000;
limitRule(
  'table',
  ['paragraph'],
  ({tokens, src}, line, end) => (tokens.length < FREE_TOKENS + 2 * src.length ? end : line),
  keepSurplusCells,
);

/** The parser drops what a row has beyond its header. */
function keepSurplusCells(state: StateBlock, firstToken: number) {
  let columns = 0;
  let row = '';
  for (let index = firstToken; index < state.tokens.length; index++) {
    const {type, map} = state.tokens[index]!;
    if (type === 'th_open') columns++;
    else if (type === 'tr_open') row = lineAt(state, map![0]).trim();
    else if (type === 'tr_close' && countColumns(row) > columns) {
      const cells = row.replace(/^\|/, '').match(/(?:\\\||[^|])*\|?/g)!;
      const rest = cells.slice(columns - 1).join('');
      state.tokens[index - 2]!.content = rest.replace(/(\\\|)?[\s|]*$/, '$1').trim();
    }
  }
}

limitRule('list', ['paragraph', 'blockquote'], (state, line, end) =>
  lineAt(state, line).startsWith('+') ? line : end,
);
/** "> 500 pcs", "> US$ 500", "> ±5%" */
const BEFORE_NUMBER = /^>[^a-z\p{Lo}]{0,6}\p{Nd}/u;
limitRule('blockquote', ['paragraph', 'blockquote', 'list'], (state, line, end) => {
  let last = line;
  const first = lineAt(state, line);
  const isSign = /^(?:list|paragraph)$/.test(state.parentType) && BEFORE_NUMBER.test(first);
  // ">500 件" ends a quotation, too.
  if (first.startsWith('>') && !isSign)
    while (last < end && !state.isEmpty(last) && !/^>\S/.test(lineAt(state, last))) last++;
  return last;
});

// Of a growing text, the last words stay open: what their marks begin goes on to the end.
parser.core.ruler.before('inline', 'open_end', ({tokens, env, src}) => {
  const last = tokens.findLastIndex(({nesting}) => nesting >= 0);
  const isWholeRow = /^t[hd]_open/.test(tokens[last - 1]?.type ?? '') && src.endsWith('\n');
  if (env.isGrowing && !isWholeRow) env.openEnd = tokens[last]?.children;
});
