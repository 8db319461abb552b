import type {StateInline, Token} from 'markdown-it';

// Which marks mark anything is told in parser.ts.
const DIGIT = /\d/;
// Some languages close a quotation by the mark that opens it elsewhere: "**„Acme“**".
const BLANK_OR_BRACKET = /[\s\p{Ps}]/u;
const LINE_OR_OPENING = /[\n\p{Ps}\p{Pi}]/u;
/** What marked words follow. Not a Latin comma or dot: "12 pcs.*4, 20 pcs.*2". */
const BEFORE_WORDS = /[\s\p{Ps}\p{Pi}…，。、；：！？*_~]/u;
const BEHIND_WORDS = /[\s\p{Pe}\p{Pf},.;:!?…，。、；：！？]/u;

const KNOWN_MARK = /^(?:\*{1,3}|__?|~~)$/;

type Roles = {opens: boolean; closes: boolean};

function rolesOf(run: string, before: string, after: string): Roles {
  const isKnown = KNOWN_MARK.test(run);
  const isBehind = BEHIND_WORDS.test(after);
  const opens = isKnown && !isBehind;
  const closes = isKnown && !BLANK_OR_BRACKET.test(before);
  if (run === '**' || run === '~~') {
    const isInNumber = DIGIT.test(before) && DIGIT.test(after);
    return {opens: opens && !isInNumber, closes: closes && !isInNumber};
  }
  const edge = DIGIT.test(after) ? LINE_OR_OPENING : BEFORE_WORDS;
  return {opens: opens && edge.test(before), closes: closes && (isBehind || /[*_~]/.test(after))};
}

const RUN = /\*+|_+|~~+/y;

/** Reads equal marks in a row as a text that may yet find its partner. */
export function readMarks(state: StateInline, silent: boolean): boolean {
  const {src, pos, posMax} = state;
  RUN.lastIndex = pos;
  const run = RUN.exec(src)?.[0];
  if (!run) return false;
  state.pos += run.length;
  if (silent) return true;
  const mark = state.push('text', '', 0);
  mark.content = run;
  mark.meta = rolesOf(run, src[pos - 1] ?? '\n', state.pos < posMax ? src[state.pos]! : '\n');
  return true;
}

function pair(opener: Token, closer: Token) {
  const kind = opener.content === '~~' ? 's' : opener.content.length > 1 ? 'strong' : 'em';
  Object.assign(opener, {type: `${kind}_open`, nesting: 1, markup: opener.content, content: ''});
  Object.assign(closer, {type: `${kind}_close`, nesting: -1, markup: opener.markup, content: ''});
}

/** Finds the marks that belong together. Bold words that a growing text has begun go on to its end. */
export function pairMarks(state: StateInline): false {
  let openers: Token[] = [];
  const around: Token[][] = [];
  const notes = new Set<string>();
  for (const token of state.tokens) {
    const roles = token.meta as Roles | null;
    if (token.nesting > 0) {
      around.push(openers);
      openers = [];
    } else if (token.nesting < 0) openers = around.pop() ?? [];
    // "*excl. VAT" may stand above "$5.00*".
    else if (token.type.endsWith('break')) openers = openers.filter(({content}) => content.length > 1);
    else if (roles) {
      const partner = roles.closes ? openers.findLastIndex(({content}) => content === token.content) : -1;
      if (partner >= 0) pair(openers.splice(partner)[0]!, token);
      else if (roles.opens) openers.push(token);
      else if (roles.closes) notes.add(token.content);
    }
  }
  if (state.env.openEnd !== state.tokens) return false;
  for (const opener of openers.reverse()) {
    // In "USD 3.95**，**不含运费" one has closed something already: they are the marks of a note, not of bold words.
    const isBegun = /^(?:\*\*|~~)/.test(opener.content);
    if (isBegun && !notes.has(opener.content)) pair(opener, state.push('text', '', 0));
  }
  return false;
}
