import type MarkdownIt from 'markdown-it';
import type {Env, StateInline, Token} from 'markdown-it';

/** What another reader needs before the character at this place, to read the text as it is read here. */
export interface PlainNote {
  pos: number;
  addition: '\\' | '<' | '>';
}

/** Given to the parser by who wants to write the text for other readers. */
export interface PlainNotes extends Env {
  /** By the list of what a text consists of. */
  marks: Map<readonly Token[], PlainNote[]>;
}

const notesOf = (state: StateInline) => (state.env as Partial<PlainNotes>).marks;

function note(state: StateInline, ...notes: PlainNote[]): void {
  const marks = notesOf(state);
  const known = marks?.get(state.tokens);
  if (known) known.push(...notes);
  else marks?.set(state.tokens, notes);
}

/** Marks that are part of the text. */
export function notePlain(state: StateInline, length: number, pos = state.pos): void {
  if (!notesOf(state)) return;
  for (let at = pos; at < pos + length; at++) note(state, {pos: at, addition: '\\'});
}

/** An address without marks of its own. */
export const noteAddress = (state: StateInline, start: number, end: number) =>
  note(state, {pos: start, addition: '<'}, {pos: end, addition: '>'});

/** Notes what none of the parser's rules has taken, and stars and underscores that have found no partner. */
export function noteOtherMarks({ruler, ruler2}: InstanceType<typeof MarkdownIt>['inline']): void {
  const runs = new WeakMap<readonly Token[], {token: number; pos: number; length: number}[]>();

  ruler.before('escape', 'note_runs', (state, silent) => {
    if (silent || !notesOf(state)) return false;
    const {src, pos, tokens, pending} = state;
    if (src[pos] === '\\' && /\p{L}/u.test(src[pos + 1] ?? '')) notePlain(state, 1);
    if (src[pos] === '*' || src[pos] === '_') {
      const own = runs.get(tokens) ?? [];
      const {length} = state.scanDelims(pos, true);
      own.push({token: tokens.length + (pending ? 1 : 0), pos, length});
      runs.set(tokens, own);
    }
    return false;
  });

  ruler2.before('fragments_join', 'note_lone_marks', state => {
    for (const {token, pos, length} of runs.get(state.tokens) ?? []) {
      for (let at = 0; at < length; at++) {
        const {type, content} = state.tokens[token + at] ?? {};
        if (type === 'text' && content === state.src[pos]) notePlain(state, 1, pos + at);
      }
    }
    return false;
  });

  ruler.push('note_rest', (state, silent) => {
    const {src, pos} = state;
    const isAtStart = pos === 0 || src[pos - 1] === '\n';
    if (!silent && (isAtStart ? /[$~^<>[+]/ : /[$~^<[]/).test(src[pos]!)) notePlain(state, 1);
    return false;
  });
}
