import type {Env, StateBlock, StateCore, StateInline} from 'markdown-it';

// "[1]" is a reference when some line of the text says "[1]: https://…", and "[^a]" when one says "[^a]: …".
// Neither is drawn, but a text that is read in parts has to know the names that its other parts define.

export interface ReferenceNames extends Env {
  /** Defined in other parts. */
  known: readonly string[];
  /** Filled by the parser: what this part defines. */
  own?: string[];
}

const FOOTNOTE = /^\[\^([^\]\s]+)\]:/;
const MARK = '^';

const footnotesOf = (env: Env) => ((env as {footnotes?: Set<string>}).footnotes ??= new Set());

/** Takes in "[^a]: …" with the indented lines below it. */
export function footnoteDefinition(
  state: StateBlock,
  startLine: number,
  endLine: number,
  silent: boolean,
): boolean {
  if ((state.sCount[startLine] ?? 0) - state.blkIndent >= 4) return false;
  const start = (state.bMarks[startLine] ?? 0) + (state.tShift[startLine] ?? 0);
  const name = FOOTNOTE.exec(state.src.slice(start, state.eMarks[startLine]))?.[1];
  if (!name) return false;
  if (silent) return true;
  footnotesOf(state.env).add(MARK + name);

  const endings = state.md.block.ruler.getRules('paragraph');
  let line = startLine + 1;
  for (; line < endLine; line++) {
    if (state.isEmpty(line) || (state.sCount[line] ?? 0) - state.blkIndent >= 4) continue;
    const goesOn = !state.isEmpty(line - 1) && !endings.some(rule => rule(state, line, endLine, true));
    if (!goesOn) break;
  }
  state.line = line;
  state.push('footnote', '', 0).map = [startLine, line];
  return true;
}

export function footnoteReference(state: StateInline, silent: boolean): boolean {
  if (!state.src.startsWith('[^', state.pos)) return false;
  const reference = /^\[(\^[^\]\s]+)\]/.exec(state.src.slice(state.pos, state.posMax));
  if (!reference || !footnotesOf(state.env).has(reference[1]!)) return false;
  if (!silent) state.push('footnote_reference', '', 0);
  state.pos += reference[0].length;
  return true;
}

/** Runs between the blocks and their texts: notes what the part defines, and adds what the others do. */
export function exchangeNames(state: StateCore): void {
  const env = state.env as ReferenceNames;
  const references = (env.references ??= {});
  const footnotes = footnotesOf(env);
  env.own = [...Object.keys(references), ...footnotes];
  for (const name of env.known) {
    if (name.startsWith(MARK)) footnotes.add(name);
    else references[name] ??= {href: '', title: ''};
  }
}
