import {useSyncExternalStore} from 'react';
import type {Reader} from '@/core/readers';
import {draftKeys, readDraft, watchDrafts, writeDraft} from './keptDrafts';

type DraftId = number | string;

/**
 * What the user has written in one kind of place and not sent yet, by the id of the place:
 *
 *     const replyDrafts = createDrafts('buyer', aText);
 *     const text = replyDrafts.useDraft(buyerId) ?? '';
 *     <TextInput value={text} onChangeText={next => replyDrafts.write(buyerId, next || undefined)} />
 *
 * It lasts until it is written as undefined or another user signs in, on the device as well. Nothing secret
 * belongs here. The value is replaced, never changed in place.
 */
export function createDrafts<Value>(place: string, toValue: Reader<Value>) {
  const keyOf = (id: DraftId) => `${place}.${id}`;
  const read = (id: DraftId): Value | undefined => readDraft(keyOf(id), toValue);
  const write = (id: DraftId, value: Value | undefined): void => writeDraft(keyOf(id), value);
  return {
    read,
    write,
    /** Of all drafts of this kind. */
    ids: (): string[] => draftKeys(keyOf('')).map(key => key.slice(place.length + 1)),
    /** Draws the caller again when this draft has changed, and for no other one. */
    useDraft: (id: DraftId): Value | undefined => useSyncExternalStore(watchDrafts, () => read(id)),
  };
}
