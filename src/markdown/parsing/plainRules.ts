import type MarkdownIt from 'markdown-it';
import type {StateInline} from 'markdown-it';
import {isAddress} from '../addresses';
import {isPlainRun} from './plainMarks';
import {noteOtherMarks, notePlain} from './plainNotes';
import {isTag} from './tags';

type Rule = (state: StateInline, silent: boolean) => boolean;

function addPlain(state: StateInline, silent: boolean, text: string, length = text.length): true {
  if (!silent) {
    state.pending += text;
    if (length === text.length) notePlain(state, length);
  }
  state.pos += length;
  return true;
}

const plainMarks: Rule = (state, silent) => {
  const {src, pos, posMax} = state;
  const mark = src[pos];
  if (mark !== '*' && mark !== '_' && mark !== '~') return false;
  let end = pos + 1;
  while (end < posMax && src[end] === mark) end++;
  return isPlainRun(src, pos, end - pos) && addPlain(state, silent, src.slice(pos, end));
};

const FOOTNOTE = /\[\^([^\]\s]+)\]/y;
const SHORT_LINK = /\[[^[\]\n]*\]\(([^()\s]*)\)/y;

/** "[USD](含税)" is no link, and the note "[^1]" is shown as "[1]". */
const plainBrackets: Rule = (state, silent) => {
  const {src, pos} = state;
  if (src[pos] !== '[') return false;
  if (src[pos + 1] === '^') {
    FOOTNOTE.lastIndex = pos;
    const note = FOOTNOTE.exec(src);
    if (note) return addPlain(state, silent, `[${note[1]}]`, note[0].length);
  }
  SHORT_LINK.lastIndex = pos;
  const address = SHORT_LINK.exec(src)?.[1];
  return !!address && !isAddress(address) && addPlain(state, silent, '[');
};

/** "Eva <eva@acme.de>" */
const bracketBeforeMail: Rule = (state, silent) =>
  state.src[state.pos] === '<' &&
  /^<[^\s<>@:]+@/.test(state.src.slice(state.pos, state.pos + 80)) &&
  addPlain(state, silent, '<');

/** "<First Name>" */
const plainTag: Rule = (state, silent) =>
  state.src[state.pos] === '<' && !isTag(state.src, state.pos) && addPlain(state, silent, '<');

/** Lets the parser read as text what looks like markup and is none. */
export function addPlainRules({inline}: InstanceType<typeof MarkdownIt>): void {
  inline.ruler.before('maths', 'plain_marks', plainMarks);
  inline.ruler.before('link', 'plain_brackets', plainBrackets);
  inline.ruler.before('autolink', 'bracket_before_mail', bracketBeforeMail);
  inline.ruler.before('html_inline', 'plain_tag', plainTag);
  noteOtherMarks(inline);

  /**
   * A mark before a comma can't open, nor one behind an opening bracket close: "张**，李**". Behind a colon it can,
   * also without a blank: "**MOQ:**500".
   */
  inline.State = class extends inline.State {
    override scanDelims(start: number, canSplitWord: boolean) {
      const run = super.scanDelims(start, canSplitWord);
      const before = this.src[start - 1] ?? '';
      const after = this.src[start + run.length] ?? '';
      if (/[，。、；：！？）】》」』”’]/.test(after)) run.can_open = false;
      if (/[（【《「『“‘]/.test(before)) run.can_close = false;
      if (canSplitWord && run.length === 2 && /[!%).,:;?]/.test(before) && /\w/.test(after))
        run.can_close = true;
      return run;
    }
  };
}
