import type {StateBlock, StateInline} from 'markdown-it';

// Most "$" here are prices: "$5 per pc, about HK$ 39", "A_304 in $/pc, others in HK$".
const FORMULA = /\$\$([^$\n]+)\$\$|\$(?=[a-z\\(])([^$\n\u2e80-\uffff]*[\\^_][^$\n\u2e80-\uffff]*)\$(?!\w)/iy;

/** Formulas within a text are shown as they are written. */
export function inlineMaths(state: StateInline, silent: boolean): boolean {
  const {src, pos} = state;
  FORMULA.lastIndex = pos;
  const match = src[pos] === '$' && !/\w/.test(src[pos - 1] ?? '') && FORMULA.exec(src);
  if (!match) return false;
  if (!silent) {
    const formula = state.push('formula', '', 0);
    formula.markup = match[0];
    formula.content = (match[1] ?? match[2]!).trim();
  }
  state.pos += match[0].length;
  return true;
}

/** Formulas between lines of "$$" are not read for markdown. */
export function blockMaths(state: StateBlock, startLine: number, endLine: number, silent: boolean): boolean {
  const lineAt = (line: number) =>
    state.src.slice((state.bMarks[line] ?? 0) + (state.tShift[line] ?? 0), state.eMarks[line]);
  if ((state.sCount[startLine] ?? 0) - state.blkIndent >= 4) return false;
  if (!/^\$\$[^$]*$/.test(lineAt(startLine))) return false;
  if (silent) return true;
  let line = startLine + 1;
  while (line < endLine && !/^\$\$\s*$/.test(lineAt(line))) {
    // A line with less indent ends the list or quotation around the formula.
    if (!state.isEmpty(line) && (state.sCount[line] ?? 0) < state.blkIndent) break;
    line++;
  }
  const isClosed = line < endLine && lineAt(line).startsWith('$$');
  const token = state.push('maths', '', 0);
  token.content = state.getLines(startLine, line, state.blkIndent, false).slice(2).trim();
  state.line = isClosed ? line + 1 : line;
  token.map = [startLine, state.line];
  return true;
}
