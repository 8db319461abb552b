import {useSyncExternalStore} from 'react';

/** Whether the seller is signed in to the inbox page, and as whom. */
export interface OneTalkLoginState {
  isLoggedIn: boolean;
  /** The page has said that nobody is. With neither flag it has yet to say anything. */
  isSignedOut: boolean;
  name?: string;
  /** The seller's account id, elsewhere `owner_ali_id`. */
  id?: string;
  lastUpdatedAt: number;
}

type Subscriber = (state: OneTalkLoginState) => void;

const unknown = (): OneTalkLoginState => ({isLoggedIn: false, isSignedOut: false, lastUpdatedAt: Date.now()});

// Replaced, never changed.
let held = unknown();
const subscribers = new Set<Subscriber>();

function publish() {
  const copy = {...held};
  for (const subscriber of Array.from(subscribers)) subscriber(copy);
}

export const getOneTalkLoginState = (): OneTalkLoginState => ({...held});

/** What `info` does not carry stays as it is, until the seller signs out. */
export function setOneTalkLoggedIn(isLoggedIn: boolean, info?: {id?: string; name?: string} | null): void {
  const id = info?.id || held.id;
  const name = info?.name ?? held.name;
  const isKnown = isLoggedIn === held.isLoggedIn && isLoggedIn !== held.isSignedOut;
  if (isKnown && id === held.id && name === held.name) {
    console.debug('[OneTalkLoginStore] setOneTalkLoggedIn called with unchanged state', isLoggedIn);
    return;
  }
  held = {
    isLoggedIn,
    isSignedOut: !isLoggedIn,
    ...(isLoggedIn && name !== undefined && {name}),
    ...(isLoggedIn && id !== undefined && {id}),
    lastUpdatedAt: Date.now(),
  };
  console.debug('[OneTalkLoginStore] setOneTalkLoggedIn state updated', isLoggedIn, held.id);
  publish();
}

/** Rows can tell of another seller before the page does. */
export function learnSellerFrom(rows: readonly {ownerAliId: string}[]): void {
  const id = rows.at(-1)?.ownerAliId;
  if (held.isLoggedIn && id && id !== held.id) setOneTalkLoggedIn(true, {id});
}

export function resetOneTalkLoginState(): void {
  held = unknown();
  console.debug('[OneTalkLoginStore] resetOneTalkLoginState invoked', held.lastUpdatedAt);
  publish();
}

/** Tells of every change until the returned function is called. */
export function subscribeOneTalkLoginState(subscriber: Subscriber): () => void {
  subscribers.add(subscriber);
  return () => void subscribers.delete(subscriber);
}

export const useOneTalkLoginState = (): Readonly<OneTalkLoginState> =>
  useSyncExternalStore(subscribeOneTalkLoginState, () => held);
