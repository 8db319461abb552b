import {composerQuoteKey, mergeComposerQuotes} from './composerQuotes';
import {fileKey, joinTexts, standsIn, without} from './questionParts';
import type {ChatFile, ComposerQuote} from './types';

export type ComposerImage = ChatFile & {
  /** The picked file's address on this device; the public one for an image that came from the server. */
  localUri: string;
  /** What the thumbnail shows: the local address, and the public one once the image is stored. */
  uri: string;
  uploadStatus: 'uploading' | 'success' | 'failed';
};

export type Content = {text: string; quotes: ComposerQuote[]; images: ComposerImage[]};

/**
 * What stands in a box where the user writes and the app puts something as well. What the app has put there, and nobody
 * has touched, gives way to the next thing that it puts there. What somebody wrote stays, or is one press away: two
 * requests never stand side by side, nor does one beside companies that it isn't about.
 */
export type Writing = Content & {
  /** What the app has put there last. It is untouched as long as it stands there as it came. */
  put?: Content;
  /** What was written before something came that nothing may stand beside. The newest is the first. */
  earlier: Box[];
};

type Box = Omit<Writing, 'earlier'>;

export const NOTHING: Content = {text: '', quotes: [], images: []};
export const NOTHING_WRITTEN: Writing = {...NOTHING, earlier: []};

/** What stood there is on its way. */
export const whenSent = ({earlier}: Writing): Writing => ({...NOTHING, put: undefined, earlier});

export const isEmpty = ({text, quotes, images}: Content): boolean =>
  text.trim() === '' && quotes.length === 0 && images.length === 0;

/**
 * Without what the app has put there, as far as it is untouched. What is typed behind a text goes on with it, and a
 * selection is the user's own once he has taken a company out.
 */
function ownPart({text, quotes, images, put = NOTHING}: Box): Content {
  const isUntouched = put.text !== '' && `\n${text}`.endsWith(`\n${put.text}`);
  const others = without(quotes, put.quotes, composerQuoteKey);
  return {
    text: isUntouched ? text.slice(0, -put.text.length).replace(/\n$/, '') : text,
    quotes: quotes.length - others.length < put.quotes.length ? quotes : others,
    images: without(images, put.images, fileKey),
  };
}

/** Some prompts end in a place to fill in. Filled in, it is still the same request. */
const PLACE_TO_FILL = /\s*\[[^\]]*\]$/;

const hasRequest = (written: string, request: string): boolean =>
  `\n${written}`.includes(`\n${request.replace(PLACE_TO_FILL, '')}`);

/** Companies that the app hasn't quoted there have come back with their question. */
const hasReturned = ({quotes, put = NOTHING}: Box): boolean =>
  without(quotes, put.quotes, composerQuoteKey).length > 0;

/** A request, whatever the user made of it, or a question that came back, but not what he adds to quoted companies. */
const isWhole = (box: Box): boolean => box.text.trim() !== '' && (Boolean(box.put?.text) || hasReturned(box));

/** Side by side, both would be asked of the companies of both, or two requests would be paid for. */
function areApart(one: Box, other: Box, isSaid = standsIn): boolean {
  const fewest = Math.min(one.quotes.length, other.quotes.length);
  const areOthers = fewest > 0 && fewest < mergeComposerQuotes(one.quotes, other.quotes).length;
  return areOthers || (isWhole(one) && isWhole(other) && !isSaid(one.text, other.text));
}

/** Puts a request beside what the user has written: the assistant reads both. */
export function putBeside(writing: Writing, content: Content): Writing {
  if (isEmpty(content)) return writing;
  const own = ownPart(writing);
  // What was typed beside a request that gives way isn't about its companies.
  const asked: Box = own.text === writing.text ? writing : own;
  // Companies alone are quoted for what stands there, unless that has its own.
  const isRequest = content.text !== '' || hasReturned(writing);
  if (isRequest && areApart(asked, content, hasRequest)) return putAlone(writing, content);
  const text = hasRequest(own.text, content.text) ? '' : content.text;
  // A text alone is about the companies that are quoted already.
  const quotes =
    content.quotes.length > 0 ? content.quotes : without(writing.quotes, own.quotes, composerQuoteKey);
  const images = without(content.images, own.images, fileKey);
  return {
    ...writing,
    text: joinTexts(own.text, text),
    quotes: mergeComposerQuotes(own.quotes, quotes),
    images: [...own.images, ...images],
    put: {
      text: text || (asked.put?.text ?? ''),
      // With those that he has taken out, so that what joins the others doesn't give way.
      quotes: own.quotes.length > 0 ? [...(writing.put?.quotes ?? []), ...quotes] : quotes,
      images,
    },
  };
}

/** Whether a text was given as a whole, by itself or behind a prompt. A word that also stands there was not. */
const wasGiven = (text: string, source: string): boolean =>
  ['\n', '：', '['].some(before =>
    ['\n', ']'].some(after => `\n${source}\n`.includes(before + text + after)),
  );

/** Puts something there that nothing may stand beside, such as a letter. `source` is what it was made from. */
export function putAlone(writing: Writing, content: Content, source = ''): Writing {
  const {earlier, ...before} = writing;
  const own = ownPart(before);
  const typed = own.text.trim();
  const isInIt = typed === content.text.trim() || wasGiven(typed, source);
  const isNeeded = !isEmpty(own) && !(isInIt && isEmpty({...own, text: ''}));
  return {...content, put: content, earlier: isNeeded ? [before, ...earlier] : earlier};
}

/** Brings an earlier text back. What stands there now goes the same way. */
export function takeBack(writing: Writing, place: number): Writing {
  const wanted = writing.earlier[place];
  if (!wanted) return writing;
  const {earlier} = putAlone(forgetEarlier(writing, place), NOTHING);
  return {put: undefined, ...wanted, earlier};
}

export const forgetEarlier = (writing: Writing, place: number): Writing => ({
  ...writing,
  earlier: writing.earlier.filter((_, position) => position !== place),
});

/** The user has it back, before what was written since. From now on all of it is his. */
export function giveBack(writing: Writing, content: Content): Writing {
  if (areApart(writing, content)) return {...writing, earlier: [content, ...writing.earlier]};
  const {put = NOTHING} = writing;
  return {
    ...writing,
    text: standsIn(writing.text, content.text) ? writing.text : joinTexts(content.text, writing.text),
    quotes: mergeComposerQuotes(content.quotes, writing.quotes),
    images: [...without(content.images, writing.images, fileKey), ...writing.images],
    put: {
      text: put.text === content.text ? '' : put.text,
      quotes: without(put.quotes, content.quotes, composerQuoteKey),
      images: without(put.images, content.images, fileKey),
    },
  };
}

/** What was written in another chat comes here. */
export function putBehind(writing: Writing, {earlier, ...moved}: Writing): Writing {
  const all = [...earlier, ...writing.earlier];
  if (areApart(writing, moved)) return {...writing, earlier: [moved, ...all]};
  return {
    text: standsIn(writing.text, moved.text) ? writing.text : joinTexts(writing.text, moved.text),
    quotes: mergeComposerQuotes(writing.quotes, moved.quotes),
    images: [...writing.images, ...moved.images],
    put: moved.put,
    earlier: all,
  };
}
