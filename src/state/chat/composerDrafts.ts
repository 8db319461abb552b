import {useEffect, useEffectEvent} from 'react';
import {useStore} from 'zustand';
import {createStore} from 'zustand/vanilla';
import {createDrafts} from '@/core/drafts/createDrafts';
import {
  aFlag,
  aText,
  isRecord,
  listOf,
  needed,
  oneOf,
  orElse,
  recordOf,
  rowsOf,
  type Reader,
} from '@/core/readers';
import {showToast} from '@/core/toast';
import {objectAddress} from '@/core/request/objectPath';
import {hasSameRows} from '@/core/sameValue';
import {forgetPickedFiles} from '@/device/media/pickedFiles';
import {isCreatedChat, NEW_CHAT} from './messages/messageRecords';
import {readQuote} from './messages/readMessage';
import type {AddedText, ChatFile, ChatId, ComposerQuote, Question} from './types';
import {
  add,
  fetchQuestion,
  giveBack,
  isEmpty,
  NOTHING_WRITTEN,
  withdraw,
  type ComposerImage,
  type Writing,
} from './writing';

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

export const readAddedText = recordOf<AddedText>({
  text: needed(aText),
  quotes: orElse(listOf(readQuote), []),
  isRequest: orElse(aFlag, false),
});

const readStored: Reader<Writing> = value =>
  isRecord(value)
    ? {
        text: aText(value.text) ?? '',
        quotes: rowsOf(readQuote, value.quotes),
        images: rowsOf(readImage, value.images),
        added: readAddedText(value.added),
        ticked: listOf(readQuote)(value.ticked),
        fetched: readStored(value.fetched),
      }
    : undefined;

/** The version before has put aside some of what was written. */
const readWriting: Reader<Writing> = value => {
  const writing = readStored(value);
  const aside = isRecord(value) ? rowsOf(readStored, value.earlier) : [];
  return writing && aside.reduce(giveBack, writing);
};

const drafts = createDrafts('chat', readWriting);

/** The chat that has yet to be created has a draft, too. */
const placeOf = (chatId: ChatId) => (isCreatedChat(chatId) ? chatId : 'new');

export const composerDraftOf = (chatId: ChatId): Writing => drafts.read(placeOf(chatId)) ?? NOTHING_WRITTEN;

export const hasComposerDraft = (chatId: ChatId): boolean => drafts.read(placeOf(chatId)) !== undefined;

export const useComposerDraft = (chatId: ChatId): Writing =>
  drafts.useDraft(placeOf(chatId)) ?? NOTHING_WRITTEN;

/** With an image that has yet to be uploaded goes what the device keeps of it. */
function forgetMissing(images: ComposerImage[], left: ComposerImage[]): void {
  for (const {key, uploadStatus} of images) {
    if (uploadStatus !== 'success' && !left.some(image => image.key === key)) void forgetPickedFiles(key);
  }
}

export function changeComposerDraft(chatId: ChatId, change: (draft: Writing) => Partial<Writing>): void {
  const held = composerDraftOf(chatId);
  const next = {...held, ...change(held)};
  forgetMissing(held.images, next.images);
  drafts.write(placeOf(chatId), isEmpty(next) ? undefined : next);
}

/** Of all drafts. */
export const composerImages = (): ComposerImage[] => drafts.ids().flatMap(id => composerDraftOf(id).images);

/**
 * Changes images wherever they are by now: a new chat's draft moves along when the chat is created. Without a
 * result an image is taken out.
 */
export function changeComposerImages(change: (image: ComposerImage) => ComposerImage | undefined): void {
  for (const id of drafts.ids()) {
    const held = composerDraftOf(id).images;
    const images = held.map(change).filter(image => image !== undefined);
    if (!hasSameRows(held, images)) changeComposerDraft(id, () => ({images}));
  }
}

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

/** Puts what another screen has for the composer beside what the user has written. */
export function addToComposer(
  chatId: ChatId,
  {text = '', quotes = [], isSelection}: {text?: string; quotes?: ComposerQuote[]; isSelection?: boolean},
): void {
  changeComposerDraft(chatId, draft => add(draft, {text, quotes, isSelection}));
  if (text) writeInChat(chatId);
}

/** Something that the user has written or asked comes back, before what was written since. */
export const returnToComposer = (
  chatId: ChatId,
  {text = '', quotes = [], files = [], added}: Partial<Question>,
): void =>
  changeComposerDraft(chatId, draft =>
    giveBack(draft, {text, quotes, images: files.map(storedImage), added}),
  );

/** Puts a question there that the user wants to ask again, in the place of the one before. */
export const fetchToComposer = (
  chatId: ChatId,
  {text = '', quotes = [], files = []}: Partial<Question>,
): void =>
  changeComposerDraft(chatId, draft => fetchQuestion(draft, {text, quotes, images: files.map(storedImage)}));

/** Takes a question that came back out again, unless the user has made another text of it. */
export function withdrawFromComposer(chatId: ChatId, question: Question): void {
  changeComposerDraft(chatId, draft => withdraw(draft, question));
}

export const clearComposer = (chatId: ChatId): void => changeComposerDraft(chatId, () => NOTHING_WRITTEN);

function moveDraft(from: ChatId, to: ChatId): void {
  const moved = composerDraftOf(from);
  drafts.write(placeOf(from), undefined);
  changeComposerDraft(to, draft => (isEmpty(draft) ? moved : giveBack(draft, moved)));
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
