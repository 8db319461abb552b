import type {StateBlock, StateInline} from 'markdown-it';

// Most "$" here are prices: "$5 per pc, about HK$ 39".
const INLINE_MATHS = /\$(?!\$)([^$\n]+)\$(?![\w$])|\$\$([^$\n]+)\$\$(?!\$)/y;
const CURRENCY_AT_END = /(?:^|[\s/,(])(?:[A-Z]{2}|[ACRS])$/;

/** "x+1", "V", "2x+3=7", "\frac{L}{2}", but no amounts, no words and no Chinese text. */
function isFormula(text: string): boolean {
  if (text !== text.trim() || /[\u2e80-\uffff]/.test(text)) return false;
  if (text.length > 2 && CURRENCY_AT_END.test(text)) return false;
  if (/\\[a-z]|[\^_{}]/i.test(text)) return !/^\d[\d.,]*\s/.test(text);
  if (!/^(?:[a-z(-]|\d[\d.]*[a-z])/i.test(text) || /[a-z]{3}/i.test(text)) return false;
  return text.length <= 2 || /[-=+*/<>][^-=+*/<>]*[\w)]$/.test(text);
}

/** Formulas within a text are shown as they are written. */
export function inlineMaths(state: StateInline, silent: boolean): boolean {
  const {src, pos} = state;
  if (src[pos] !== '$' || /\w/.test(src[pos - 1] ?? '')) return false;
  INLINE_MATHS.lastIndex = pos;
  const match = INLINE_MATHS.exec(src);
  if (!match || INLINE_MATHS.lastIndex > state.posMax) return false;
  const formula = match[1] ?? match[2]!.trim();
  if (!isFormula(formula)) return false;
  if (!silent) state.push('text', '', 0).content = formula;
  state.pos += match[0].length;
  return true;
}

const OPEN_MATHS = /(^|[^\w$])(\$\$?)([^$\n]*)$/;

/** Closes a formula that the text ends in. */
export function closeOpenMaths(text: string): string {
  const [, , mark = '', content = ''] = OPEN_MATHS.exec(text) ?? [];
  const formula = content.replace(/[-=+*/<>\\\s]+$/, '');
  return isFormula(formula.trim()) ? text.slice(0, text.length - content.length) + formula + mark : text;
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
