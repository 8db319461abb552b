import type {StateBlock, StateInline} from 'markdown-it';

// "$x$" is maths only without blanks inside its marks, without a digit behind and without Chinese text: most "$"
// here are prices.
const INLINE_MATHS =
  /\$(?![\s$])([^$\n\u2e80-\uffff]*[^\s$\u2e80-\uffff])\$(?![\d$])|\$\$([^$\n]+)\$\$(?!\$)/y;

/** Formulas within a text are shown as they are written. */
export function inlineMaths(state: StateInline, silent: boolean): boolean {
  if (state.src[state.pos] !== '$') return false;
  INLINE_MATHS.lastIndex = state.pos;
  const match = INLINE_MATHS.exec(state.src);
  if (!match || INLINE_MATHS.lastIndex > state.posMax) return false;
  if (!silent) state.push('text', '', 0).content = (match[1] ?? match[2] ?? '').trim();
  state.pos += match[0].length;
  return true;
}

/** Formulas between lines of "$$" are read, so that nothing in them is taken for markdown, but not drawn. */
export function blockMaths(state: StateBlock, startLine: number, endLine: number, silent: boolean): boolean {
  const lineAt = (line: number) =>
    state.src.slice((state.bMarks[line] ?? 0) + (state.tShift[line] ?? 0), state.eMarks[line]);
  if ((state.sCount[startLine] ?? 0) - state.blkIndent >= 4) return false;
  if (!/^\$\$[^$]*$/.test(lineAt(startLine))) return false;
  if (silent) return true;
  let line = startLine + 1;
  while (line < endLine && !/^\$\$\s*$/.test(lineAt(line))) {
    // The box around it ends.
    if (!state.isEmpty(line) && (state.sCount[line] ?? 0) < state.blkIndent) break;
    line++;
  }
  const isClosed = line < endLine && lineAt(line).startsWith('$$');
  state.line = isClosed ? line + 1 : line;
  state.push('maths', '', 0).map = [startLine, state.line];
  return true;
}
