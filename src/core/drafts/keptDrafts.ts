import {AppState} from 'react-native';
import {isRecord} from '@/core/readers';
import {isSameValue} from '@/core/sameValue';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {STORAGE_NAMESPACES} from '@/core/storage/keys';
import type {StorageOptions} from '@/core/storage/types';
import {onLeavingApp} from '@/device/browsing/leavingApp';
import {onOtherTabsChange} from '@/device/browsing/otherTabs';

// Removed with all else that belongs to an account when another one takes over the device.
const STORED: StorageOptions = {namespace: STORAGE_NAMESPACES.USER, type: 'local'};
const PREFIX = 'draft.';
const WRITE_AFTER_MS = 300;

/** One draft. What came from the device has yet to be put into the shape that its place expects. */
type Held = {value: unknown; isFromDevice?: boolean};

let held = new Map<string, Held>();
const listeners = new Set<() => void>();
/** The keys that wait for their turn, with what the device holds there. */
const unwritten = new Map<string, unknown>();
let timer: ReturnType<typeof setTimeout> | undefined;
let lastWrite: Promise<unknown> = Promise.resolve();
let isFollowing = false;
let ownerId: string | undefined;

const tell = () => listeners.forEach(listener => listener());

/** The key within our part of the device's store; nothing for an entry that is no draft. */
function draftKey(fullKey: string): string | undefined {
  const start = `.${STORAGE_NAMESPACES.USER}.${PREFIX}`;
  const place = fullKey.indexOf(start);
  return place === -1 ? undefined : fullKey.slice(place + start.length);
}

async function readFromDevice(key: string): Promise<unknown> {
  try {
    return await getGlobalStorageManager().get(PREFIX + key, STORED);
  } catch (failure) {
    console.error('[Drafts] Failed to read:', failure);
    return null;
  }
}

async function writeToDevice(key: string): Promise<void> {
  const storage = getGlobalStorageManager();
  const draft = held.get(key);
  try {
    if (draft) await storage.set(PREFIX + key, draft.value, STORED);
    else await storage.remove(PREFIX + key, STORED);
  } catch (failure) {
    console.error('[Drafts] Failed to write:', failure);
  }
}

/** Writes at once what is still waiting for its turn. */
export function saveDrafts(): Promise<unknown> {
  clearTimeout(timer);
  timer = undefined;
  const keys = [...unwritten.keys()];
  unwritten.clear();
  // What has moved from one draft to another stands in one of them, should the app end now.
  const there = keys.filter(key => held.has(key));
  const gone = keys.filter(key => !held.has(key));
  if (keys.length > 0) {
    lastWrite = lastWrite
      .then(() => Promise.all(there.map(writeToDevice)))
      .then(() => Promise.all(gone.map(writeToDevice)));
  }
  return lastWrite;
}

/**
 * Another tab may have changed a draft that is written here, by adding a picture, say. Both changes stay; where they
 * touch the same field, the one made here wins. Nothing when there is nothing to take over.
 */
function withOwnChanges(stored: unknown, before: unknown, own: unknown): unknown {
  if (!isRecord(stored) || !isRecord(before) || !isRecord(own)) return undefined;
  const changes = Object.entries(own).filter(([name, value]) => !isSameValue(value, before[name]));
  return {...stored, ...Object.fromEntries(changes)};
}

function follow(): void {
  if (isFollowing) return;
  isFollowing = true;
  onLeavingApp(() => void saveDrafts());
  onOtherTabsChange(async fullKey => {
    const key = draftKey(fullKey);
    if (key === undefined) return;
    const stored = await readFromDevice(key);
    const value = unwritten.has(key)
      ? withOwnChanges(stored, unwritten.get(key), held.get(key)?.value)
      : stored;
    if (value === undefined) return;
    if (unwritten.has(key)) unwritten.set(key, stored);
    if (value === null) held.delete(key);
    else held.set(key, {value, isFromDevice: true});
    tell();
  });
}

/**
 * Takes the drafts of this user from the device. Called when that holds nobody else's any more, and before
 * anything is shown that could be written in.
 */
export async function loadDrafts(userId: string | undefined): Promise<void> {
  if (isFollowing && (userId === undefined || userId === ownerId)) return;
  follow();
  ownerId = userId;
  // What has not been written yet is the former user's.
  unwritten.clear();
  try {
    const keys = (await getGlobalStorageManager().getAllKeys())
      .map(draftKey)
      .filter(key => key !== undefined);
    const values = await Promise.all(keys.map(readFromDevice));
    held = new Map(keys.map((key, place) => [key, {value: values[place], isFromDevice: true}]));
  } catch (failure) {
    console.error('[Drafts] Failed to load:', failure);
    held = new Map();
  }
  tell();
}

/** The account is deleted: nothing of them is written any more. What is stored goes with the account's other data. */
export async function forgetDrafts(): Promise<void> {
  clearTimeout(timer);
  timer = undefined;
  unwritten.clear();
  held = new Map();
  ownerId = undefined;
  tell();
  await lastWrite;
}

export function readDraft<Value>(key: string, toValue: (stored: unknown) => Value | undefined) {
  const draft = held.get(key);
  if (draft?.isFromDevice) {
    draft.value = toValue(draft.value);
    draft.isFromDevice = false;
  }
  return draft?.value as Value | undefined;
}

/** Undefined ends the draft. */
export function writeDraft(key: string, value: unknown): void {
  if (value === undefined ? !held.has(key) : held.get(key)?.value === value) return;
  if (!unwritten.has(key)) unwritten.set(key, held.get(key)?.value);
  if (value === undefined) held.delete(key);
  else held.set(key, {value});
  // In the background Android stops the timers, and may end the app without another word.
  if (AppState.currentState === 'background') void saveDrafts();
  else timer ??= setTimeout(() => void saveDrafts(), WRITE_AFTER_MS);
  tell();
}

export const draftKeys = (start: string): string[] => [...held.keys()].filter(key => key.startsWith(start));

export function watchDrafts(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
