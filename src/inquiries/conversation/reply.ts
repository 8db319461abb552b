import {aText, listOf, needed, orElse, recordOf, type Reader} from '@/core/readers';
import {standsIn} from '@/state/chat/questionParts';

type Letter = {
  text: string;
  /** The assistant's draft that it began as. */
  draft?: string;
};

/** The letter in the reply box, and those that a press exchanges it with in turn. */
export type Reply = Letter & {earlier: Letter[]};

export const NO_REPLY: Reply = {text: '', earlier: []};

const readLetter = recordOf<Letter>({text: needed(aText), draft: aText});
const readLetters = recordOf<Reply>({
  text: needed(aText),
  draft: aText,
  earlier: orElse(listOf(readLetter), []),
});

/** Earlier versions have kept a text alone. */
export const readReply: Reader<Reply> = value =>
  readLetters(typeof value === 'string' ? {text: value} : value);

/** What is written into the empty box, or over all that stood there, is no longer that draft. */
export const write = ({draft, earlier}: Reply, text: string): Reply =>
  [...text].length < 2 ? {text, earlier} : {text, draft, earlier};

const PLACE = /[：[\]]/g;

/** A note that was pasted into a question, behind its prompt or into the place for it. */
const wasGiven = (text: string, questions: string): boolean =>
  standsIn(questions.replace(PLACE, '\n'), text.trim().replace(PLACE, '\n'));

/** A draft takes the place of the letter, which is kept if somebody has typed or changed it. */
export function fillIn({earlier, ...letter}: Reply, draft: string, questions: string): Reply {
  const isOwn = ({text, draft: before}: Letter) =>
    text.trim() !== '' && ![before, draft].includes(text) && !wasGiven(text, questions);
  return {text: draft, draft, earlier: [letter, ...earlier].filter(isOwn)};
}

export function exchange({earlier: [next, ...others], ...letter}: Reply): Reply {
  return {text: '', ...next, earlier: letter.text.trim() === '' ? others : [...others, letter]};
}

/** The next letter from where it differs from the one in the box. Both may begin with the same lines. */
export function nameOfNext({text, earlier: [next]}: Reply): string | undefined {
  const shown = text.trim().split('\n');
  const lines = next?.text.trim().split('\n');
  const start = lines?.findIndex((line, place) => line !== shown[place]);
  return lines
    ?.slice(Math.max(start ?? 0, 0))
    .join(' ')
    .replace(/\s+/g, ' ')
    .trim();
}

/** Other versions of what has been sent are not wanted any more. */
export const afterSending = ({earlier}: Reply): Reply => ({
  text: '',
  earlier: earlier.filter(({draft}) => draft === undefined),
});
