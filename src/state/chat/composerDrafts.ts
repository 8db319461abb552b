import {useEffect, useEffectEvent} from 'react';
import {useStore} from 'zustand';
import {createStore} from 'zustand/vanilla';
import {createDrafts} from '@/core/drafts/createDrafts';
import {aText, isRecord, listOf, needed, oneOf, orElse, recordOf, rowsOf, type Reader} from '@/core/readers';
import {showToast} from '@/core/toast';
import {objectAddress} from '@/core/request/objectPath';
import {hasSameRows} from '@/core/sameValue';
import {forgetPickedFiles} from '@/device/media/pickedFiles';
import {mergeComposerQuotes} from './composerQuotes';
import {isCreatedChat, NEW_CHAT} from './messages/messageRecords';
import {readQuote} from './messages/readMessage';
import {joinTexts, standsIn, withoutQuestion} from './questionParts';
import type {ChatFile, ChatId, ComposerQuote} from './types';

export type ComposerImage = ChatFile & {
  /** The picked file's address on this device; the public one for an image that came from the server. */
  localUri: string;
  /** What the thumbnail shows: the local address, and the public one once the image is stored. */
  uri: string;
  uploadStatus: 'uploading' | 'success' | 'failed';
};

/** What stands in a chat's composer. */
type ComposerDraft = {text: string; quotes: ComposerQuote[]; images: ComposerImage[]};

/** Something that other screens put into a composer. */
type ComposerContent = {text?: string; quotes?: ComposerQuote[]; files?: ChatFile[]};

const EMPTY: ComposerDraft = {text: '', quotes: [], images: []};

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

const drafts = createDrafts<ComposerDraft>('chat', value =>
  isRecord(value)
    ? {
        text: aText(value.text) ?? '',
        quotes: rowsOf(readQuote, value.quotes),
        images: listOf(readImage)(value.images) ?? [],
      }
    : undefined,
);

/** The chat that has yet to be created has a draft, too. */
const placeOf = (chatId: ChatId) => (isCreatedChat(chatId) ? chatId : 'new');

export const composerDraftOf = (chatId: ChatId): ComposerDraft => drafts.read(placeOf(chatId)) ?? EMPTY;

export const hasComposerDraft = (chatId: ChatId): boolean => drafts.read(placeOf(chatId)) !== undefined;

export const useComposerDraft = (chatId: ChatId): ComposerDraft => drafts.useDraft(placeOf(chatId)) ?? EMPTY;

/** With an image that has yet to be uploaded goes what the device keeps of it. */
function forgetMissing(images: ComposerImage[], left: ComposerImage[]): void {
  for (const {key, uploadStatus} of images) {
    if (uploadStatus !== 'success' && !left.some(image => image.key === key)) void forgetPickedFiles(key);
  }
}

export function changeComposerDraft(
  chatId: ChatId,
  change: (draft: ComposerDraft) => Partial<ComposerDraft>,
): void {
  const held = composerDraftOf(chatId);
  const next = {...held, ...change(held)};
  const isEmpty = next.text === '' && next.quotes.length === 0 && next.images.length === 0;
  forgetMissing(held.images, next.images);
  drafts.write(placeOf(chatId), isEmpty ? undefined : next);
}

/** Of all drafts. */
export const composerImages = (): ComposerImage[] => drafts.ids().flatMap(id => composerDraftOf(id).images);

/**
 * Changes images wherever they are by now: a new chat's draft moves along when the chat is created. Without a
 * result an image is taken out.
 */
export function changeComposerImages(change: (image: ComposerImage) => ComposerImage | undefined): void {
  for (const id of drafts.ids()) {
    const {images} = composerDraftOf(id);
    const next = images.map(change).filter(image => image !== undefined);
    if (!hasSameRows(images, next)) changeComposerDraft(id, () => ({images: next}));
  }
}

const missingIn = (images: ComposerImage[], files: ChatFile[] = []) =>
  files.filter(({key}) => !images.some(image => image.key === key)).map(storedImage);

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

/** Adds it behind what the user has there already. */
export function addToComposer(chatId: ChatId, {text = '', quotes = [], files}: ComposerContent): void {
  changeComposerDraft(chatId, draft => ({
    text: standsIn(draft.text, text) ? draft.text : joinTexts(draft.text, text),
    quotes: mergeComposerQuotes(draft.quotes, quotes),
    images: [...draft.images, ...missingIn(draft.images, files)],
  }));
  if (text) writeInChat(chatId);
}

/** As `addToComposer`, but one of these texts that still stands last, untouched, was only tried: it gives way. */
export function tryInComposer(chatId: ChatId, text: string, others: string[]): void {
  changeComposerDraft(chatId, draft => {
    const tried = others.find(other => `\n${draft.text}`.endsWith(`\n${other}`));
    return tried ? {text: draft.text.slice(0, -tried.length).replace(/\n$/, '')} : {};
  });
  addToComposer(chatId, {text});
}

/** A question comes back, before what was written since. */
export function returnToComposer(chatId: ChatId, {text, quotes, files}: Required<ComposerContent>): void {
  changeComposerDraft(chatId, draft => ({
    text: standsIn(draft.text, text) ? draft.text : joinTexts(text, draft.text),
    quotes: mergeComposerQuotes(quotes, draft.quotes),
    images: [...missingIn(draft.images, files), ...draft.images],
  }));
}

/** Takes a question that came back out again, unless the user has made another text of it. */
export function withdrawFromComposer(chatId: ChatId, question: Required<ComposerContent>): void {
  changeComposerDraft(chatId, ({images, ...draft}) => {
    const {files, ...left} = withoutQuestion({...draft, files: images}, question);
    return {...left, images: files};
  });
}

/** Whether a question that came back is there still, as it came. */
export const standsInComposer = (chatId: ChatId, text: string): boolean =>
  standsIn(composerDraftOf(chatId).text, text);

export const clearComposer = (chatId: ChatId): void => changeComposerDraft(chatId, () => EMPTY);

/** What was written in one chat goes behind what stands in the other. */
function moveDraft(from: ChatId, to: ChatId): void {
  const {text, quotes, images} = composerDraftOf(from);
  drafts.write(placeOf(from), undefined);
  changeComposerDraft(to, draft => ({
    text: joinTexts(draft.text, text),
    quotes: mergeComposerQuotes(draft.quotes, quotes),
    images: [...draft.images, ...images],
  }));
}

/** The new chat has become this one, with what was written there meanwhile. */
export const moveNewChatDraft = (chatId: ChatId): void => moveDraft(NEW_CHAT, chatId);

/** The chat is no more. What was being written there can still be asked in a new one. */
export function rescueDraft(chatId: ChatId): void {
  if (!hasComposerDraft(chatId)) return;
  moveDraft(chatId, NEW_CHAT);
  showToast('该对话已被删除，未发送的内容已移到新对话', 'warning');
}
