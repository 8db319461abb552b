import {useEffect, useEffectEvent} from 'react';
import {useStore} from 'zustand';
import {createStore} from 'zustand/vanilla';
import {createDrafts} from '@/core/drafts/createDrafts';
import {aText, isRecord, listOf, needed, oneOf, orElse, recordOf, rowsOf, type Reader} from '@/core/readers';
import {showToast} from '@/core/toast';
import {objectAddress} from '@/core/request/objectPath';
import {hasSameRows} from '@/core/sameValue';
import {forgetPickedFiles} from '@/device/media/pickedFiles';
import {isCreatedChat, NEW_CHAT} from './messages/messageRecords';
import {readQuote} from './messages/readMessage';
import {standsIn, withoutQuestion} from './questionParts';
import type {ChatFile, ChatId, ComposerQuote} from './types';
import {
  giveBack,
  isEmpty,
  NOTHING_WRITTEN,
  putAlone,
  putBehind,
  putBeside,
  whenSent,
  type ComposerImage,
  type Content,
  type Writing,
} from './writing';

/** Something that other screens put into a composer. */
type ComposerContent = {text?: string; quotes?: ComposerQuote[]; files?: ChatFile[]};

export const storedImage = ({key, mime_type}: ChatFile): ComposerImage => {
  const uri = objectAddress('public', key) ?? key;
  return {key, mime_type, uri, localUri: uri, uploadStatus: 'success'};
};

const readEntry = recordOf<ComposerImage>({
  key: needed(aText),
  mime_type: orElse(aText, ''),
  localUri: needed(aText),
  uri: needed(aText),
  uploadStatus: orElse(oneOf('success', 'uploading'), 'failed'),
});

const readImage: Reader<ComposerImage> = value => {
  const image = readEntry(value);
  return image?.uploadStatus === 'success' ? storedImage(image) : image;
};

const readContent = (value: Record<string, unknown>): Content => ({
  text: aText(value.text) ?? '',
  quotes: rowsOf(readQuote, value.quotes),
  images: listOf(readImage)(value.images) ?? [],
});

const readBox: Reader<Omit<Writing, 'earlier'>> = value =>
  isRecord(value)
    ? {...readContent(value), ...(isRecord(value.put) && {put: readContent(value.put)})}
    : undefined;

/** Earlier versions have kept a text alone, or knew nothing of who had put it there. */
export const readWriting: Reader<Writing> = value => {
  const box = readBox(typeof value === 'string' ? {text: value} : value);
  return box && {...box, earlier: isRecord(value) ? rowsOf(readBox, value.earlier) : []};
};

const drafts = createDrafts('chat', readWriting);

/** Nothing is left that would have to be kept. */
export const isNothing = ({text, quotes, images, earlier}: Writing) =>
  text === '' && quotes.length + images.length + earlier.length === 0;

/** The chat that has yet to be created has a draft, too. */
const placeOf = (chatId: ChatId) => (isCreatedChat(chatId) ? chatId : 'new');

export const composerDraftOf = (chatId: ChatId): Writing => drafts.read(placeOf(chatId)) ?? NOTHING_WRITTEN;

export const hasComposerDraft = (chatId: ChatId): boolean => drafts.read(placeOf(chatId)) !== undefined;

export const useComposerDraft = (chatId: ChatId): Writing =>
  drafts.useDraft(placeOf(chatId)) ?? NOTHING_WRITTEN;

const imagesIn = ({images, earlier}: Writing): ComposerImage[] =>
  [images, ...earlier.map(box => box.images)].flat();

/** With an image that has yet to be uploaded goes what the device keeps of it. */
function forgetMissing(images: ComposerImage[], left: ComposerImage[]): void {
  for (const {key, uploadStatus} of images) {
    if (uploadStatus !== 'success' && !left.some(image => image.key === key)) void forgetPickedFiles(key);
  }
}

export function changeComposerDraft(chatId: ChatId, change: (draft: Writing) => Partial<Writing>): void {
  const held = composerDraftOf(chatId);
  const next = {...held, ...change(held)};
  forgetMissing(imagesIn(held), imagesIn(next));
  drafts.write(placeOf(chatId), isNothing(next) ? undefined : next);
}

/** Of all drafts. */
export const composerImages = (): ComposerImage[] =>
  drafts.ids().flatMap(id => imagesIn(composerDraftOf(id)));

/**
 * Changes images wherever they are by now: a new chat's draft moves along when the chat is created. Without a
 * result an image is taken out.
 */
export function changeComposerImages(change: (image: ComposerImage) => ComposerImage | undefined): void {
  const changeIn = <Box extends Content>(box: Box): Box => {
    const images = box.images.map(change).filter(image => image !== undefined);
    return hasSameRows(box.images, images) ? box : {...box, images};
  };
  for (const id of drafts.ids()) {
    const held = composerDraftOf(id);
    const next = changeIn(held);
    const earlier = held.earlier.map(changeIn);
    const isSame = next === held && hasSameRows(held.earlier, earlier);
    if (!isSame) changeComposerDraft(id, () => ({...next, earlier}));
  }
}

const contentOf = ({text = '', quotes = [], files = []}: ComposerContent): Content => ({
  text,
  quotes,
  images: files.map(storedImage),
});

/** Where the user will want to write: in a chat that he asked for, or behind a text that was put there for him. */
const wish = createStore<{place?: number | string}>(() => ({}));

export const writeInChat = (chatId: ChatId): void => wish.setState({place: placeOf(chatId)});
export const writeInNewChat = (): void => writeInChat(NEW_CHAT);

/** Tells once that the user will want to write in this chat, which is shown now. */
export function useWritingWish(chatId: ChatId, goOn: () => void): void {
  const isWished = useStore(wish, ({place}) => place === placeOf(chatId));
  const goOnNow = useEffectEvent(goOn);
  useEffect(() => {
    if (!isWished) return;
    wish.setState({place: undefined});
    goOnNow();
  }, [isWished]);
}

/** Puts a request of the app beside what the user has written, in the place of the one before. */
export function addToComposer(chatId: ChatId, content: ComposerContent): void {
  changeComposerDraft(chatId, draft => putBeside(draft, contentOf(content)));
  if (content.text) writeInChat(chatId);
}

/** Puts a whole question there. What the user has written meanwhile is kept for him. */
export function replaceInComposer(chatId: ChatId, content: ComposerContent): void {
  changeComposerDraft(chatId, draft => putAlone(draft, contentOf(content)));
  writeInChat(chatId);
}

/** Something that the user has written or asked comes back, before what was written since. */
export const returnToComposer = (chatId: ChatId, content: ComposerContent): void =>
  changeComposerDraft(chatId, draft => giveBack(draft, contentOf(content)));

/** Takes a question that came back out again, unless the user has made another text of it. */
export function withdrawFromComposer(chatId: ChatId, question: Required<ComposerContent>): void {
  const withdrawIn = <Box extends Content>({images, ...box}: Box) => {
    const {files, ...left} = withoutQuestion({...box, files: images}, question);
    return {...box, ...left, images: files};
  };
  changeComposerDraft(chatId, draft => ({
    ...withdrawIn(draft),
    earlier: draft.earlier.map(withdrawIn).filter(box => !isEmpty(box)),
  }));
}

/** Whether a question that came back is there still, as it came. */
export function standsInComposer(chatId: ChatId, text: string): boolean {
  const draft = composerDraftOf(chatId);
  return [draft, ...draft.earlier].some(box => standsIn(box.text, text));
}

export const emptyComposer = (chatId: ChatId): void => changeComposerDraft(chatId, whenSent);

/** Nothing of the chat is left. */
export const clearComposer = (chatId: ChatId): void => changeComposerDraft(chatId, () => NOTHING_WRITTEN);

function moveDraft(from: ChatId, to: ChatId): void {
  if (!hasComposerDraft(from)) return;
  const moved = composerDraftOf(from);
  drafts.write(placeOf(from), undefined);
  changeComposerDraft(to, draft => putBehind(draft, moved));
}

/** The new chat has become this one, with what was written there meanwhile. */
export const moveNewChatDraft = (chatId: ChatId): void => moveDraft(NEW_CHAT, chatId);

/** The chat was made for a question that is refused, and goes with it. */
export const moveDraftToNewChat = (chatId: ChatId): void => moveDraft(chatId, NEW_CHAT);

/** The chat is no more. What was being written there can still be asked in a new one. */
export function rescueDraft(chatId: ChatId): void {
  if (!hasComposerDraft(chatId)) return;
  moveDraftToNewChat(chatId);
  showToast('该对话已被删除，未发送的内容已移到新对话', 'warning');
}
