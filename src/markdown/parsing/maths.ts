import type {StateBlock, StateInline} from 'markdown-it';

// Most "$" here are prices: "$5 per pc, about HK$ 39", "A_304 in $/pc, others in HK$".
const BETWEEN_DOLLARS = /\$\$([^$\n]+)\$\$|\$([^$\n\u2e80-\uffff]+)\$(?!\w)/y;
/** "60 \times 40", "E=mc^2" */
const HAS_COMMAND = /\\[a-z%]|^[a-z\\(].*[\\^_]/i;
/** "x+1", but no words, no "USD" and no sum of prices. */
const SUM = /^(?=\(*[A-Za-z])(?:(?![A-Z]{2}|[a-z]{3})[\w.()%]| ?[-+*/=<>] ?)+$/;

/** "$(5.20+0.30)*500 = $ 2,750": the second belongs to the sum. */
const GOES_ON = /[-+*/=<>]\s*$/;

/** Formulas within a text are shown as they are written. */
export function inlineMaths(state: StateInline, silent: boolean): boolean {
  const {src, pos} = state;
  BETWEEN_DOLLARS.lastIndex = pos;
  const match = src[pos] === '$' && !/\w/.test(src[pos - 1] ?? '') && BETWEEN_DOLLARS.exec(src);
  if (!match) return false;
  const [written, display, content = ''] = match;
  const isFormula = !GOES_ON.test(content) && (HAS_COMMAND.test(content) || SUM.test(content));
  if (!display && !isFormula) return false;
  if (!silent) {
    const formula = state.push('formula', '', 0);
    formula.markup = written;
    formula.content = (display ?? content).trim();
  }
  state.pos += written.length;
  return true;
}

/** A line without its indent, and without the marks of what it stands in. */
export const lineAt = ({src, bMarks, tShift, eMarks}: StateBlock, line: number): string =>
  src.slice((bMarks[line] ?? 0) + (tShift[line] ?? 0), eMarks[line]);

/** Formulas between lines of "$$" are not read for markdown. */
export function blockMaths(state: StateBlock, startLine: number, endLine: number, silent: boolean): boolean {
  if ((state.sCount[startLine] ?? 0) - state.blkIndent >= 4) return false;
  if (!/^\$\$[^$]*$/.test(lineAt(state, startLine))) return false;
  if (silent) return true;
  let line = startLine + 1;
  while (line < endLine && !/^\$\$\s*$/.test(lineAt(state, line))) {
    // A line with less indent ends the list or quotation around the formula.
    if (!state.isEmpty(line) && (state.sCount[line] ?? 0) < state.blkIndent) break;
    line++;
  }
  const isClosed = line < endLine && lineAt(state, line).startsWith('$$');
  const token = state.push('maths', '', 0);
  token.content = state.getLines(startLine, line, state.blkIndent, false).slice(2).trim();
  state.line = isClosed ? line + 1 : line;
  token.map = [startLine, state.line];
  return true;
}
