import {composerQuoteKey, mergeComposerQuotes} from './composerQuotes';
import {fileKey, joinTexts, standsIn, without, withoutLines, withoutQuestion} from './questionParts';
import type {AddedText, ChatFile, ComposerQuote, Question} from './types';

export type ComposerImage = ChatFile & {
  /** The picked file's address on this device; the public one for an image that came from the server. */
  localUri: string;
  /** What the thumbnail shows: the local address, and the public one once the image is stored. */
  uri: string;
  uploadStatus: 'uploading' | 'success' | 'failed';
};

/** What stands in a composer: all that will be asked. */
export type Writing = {
  text: string;
  quotes: ComposerQuote[];
  images: ComposerImage[];
  /** The last text of the app. It is untouched as long as it still stands there as whole lines. */
  added?: AddedText;
  /** The companies that the last selection has brought, also those that were taken out since. */
  ticked?: ComposerQuote[];
  /** What has come with the question that he has fetched last, to ask it again. */
  fetched?: Writing;
};

export const NOTHING_WRITTEN: Writing = {text: '', quotes: [], images: []};

export const isEmpty = ({text, quotes, images}: Writing): boolean =>
  text === '' && quotes.length + images.length === 0;

/** Some prompts end in a place to fill in. Filled in, it is still the same prompt. */
const PLACE_TO_FILL = /\s*\[[^\]]*\]$/;

function withoutAdded({added, ...writing}: Writing): Writing {
  if (!added || !standsIn(writing.text, added.text)) return writing;
  return {
    ...writing,
    text: withoutLines(writing.text, added.text),
    quotes: without(writing.quotes, added.quotes, composerQuoteKey),
  };
}

/** What came with this question and with none of the others. Nothing if they have its text. */
const apartFrom = ({text, quotes, images}: Writing, others: Writing): Writing | undefined =>
  standsIn(others.text, text)
    ? undefined
    : {
        text,
        quotes: without(quotes, others.quotes, composerQuoteKey),
        images: without(images, others.images, fileKey),
      };

/**
 * The app adds companies, a text or both. Its last text gives way to the next one, as long as nobody has touched it,
 * and a request that was pressed on a company gives way to another company, too. All else stays.
 */
export function add(
  writing: Writing,
  {text, quotes, isSelection}: Pick<Writing, 'text' | 'quotes'> & {isSelection?: boolean},
): Writing {
  const {added, ticked = [], fetched} = writing;
  const isAboutCompanies = quotes.length > 0;
  const isNext = text !== '' || (isAboutCompanies && added?.isRequest);
  const own = isNext ? withoutAdded(writing) : writing;

  const isAlone = text !== '' && withoutLines(own.text, text).trim() === '';
  const leaving = isAlone ? own.quotes : isSelection ? ticked : [];
  // A text alone is about the companies that stand there.
  const others = isAboutCompanies ? without(own.quotes, leaving, composerQuoteKey) : writing.quotes;
  const next = {text, quotes: without(quotes, others, composerQuoteKey), isRequest: isAboutCompanies};
  return {
    ...writing,
    text: own.text.includes(text.replace(PLACE_TO_FILL, '')) ? own.text : joinTexts(own.text, text),
    quotes: mergeComposerQuotes(others, quotes),
    added: text === '' ? own.added : next,
    // Those about which he asks by themselves stay when the selection goes.
    ticked: isSelection ? next.quotes : without(ticked, text === '' ? quotes : next.quotes, composerQuoteKey),
    fetched: fetched && apartFrom(fetched, {text, quotes, images: []}),
  };
}

/** What the user has asked or written comes back, before what was written since. All but a request is his own now. */
export function giveBack(writing: Writing, {text, quotes, images, added}: Writing): Writing {
  const isRequest = added?.isRequest && standsIn(text, added.text);
  const own = isRequest ? withoutAdded(writing) : writing;
  return {
    ...own,
    text: standsIn(own.text, text) ? own.text : joinTexts(text, own.text),
    quotes: mergeComposerQuotes(quotes, own.quotes),
    images: [...without(images, own.images, fileKey), ...own.images],
    added: isRequest ? added : own.added && standsIn(text, own.added.text) ? undefined : own.added,
    ticked: own.ticked && without(own.ticked, quotes, composerQuoteKey),
    fetched: own.fetched && apartFrom(own.fetched, {text, quotes, images}),
  };
}

/** Takes a question out again, unless the user has made another one of it. */
export function withdraw({images, ...writing}: Writing, question: Omit<Question, 'added'>): Writing {
  const {files, ...left} = withoutQuestion({...writing, files: images}, question);
  return {...writing, ...left, images: files};
}

/** The user wants to ask a question again. The one that he has fetched before gives way, unless he has touched it. */
export function fetchQuestion({fetched, ...writing}: Writing, question: Writing): Writing {
  const own = fetched ? withdraw(writing, {...fetched, files: fetched.images}) : writing;
  return {...giveBack(own, question), fetched: apartFrom(question, own)};
}
