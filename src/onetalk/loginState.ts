import {useSyncExternalStore} from 'react';

/** Whether the seller is signed in to the inbox page, and as whom. */
export interface OneTalkLoginState {
  isLoggedIn: boolean;
  name?: string;
  /** The seller's account id, elsewhere `owner_ali_id`. */
  id?: string;
  lastUpdatedAt: number;
}

type Subscriber = (state: OneTalkLoginState) => void;

// Replaced, never changed.
let held: OneTalkLoginState = {isLoggedIn: false, lastUpdatedAt: Date.now()};
const subscribers = new Set<Subscriber>();

function publish() {
  const copy = {...held};
  for (const subscriber of Array.from(subscribers)) subscriber(copy);
}

export const getOneTalkLoginState = (): OneTalkLoginState => ({...held});

/** What `info` does not carry stays as it is, until the seller signs out. */
export function setOneTalkLoggedIn(isLoggedIn: boolean, info?: {id?: string; name?: string} | null): void {
  const id = info?.id ?? held.id;
  const name = info?.name ?? held.name;
  if (isLoggedIn === held.isLoggedIn && id === held.id && name === held.name) {
    console.debug('[OneTalkLoginStore] setOneTalkLoggedIn called with unchanged state', isLoggedIn);
    return;
  }
  held = {
    isLoggedIn,
    ...(isLoggedIn && name !== undefined && {name}),
    ...(isLoggedIn && id !== undefined && {id}),
    lastUpdatedAt: Date.now(),
  };
  console.debug('[OneTalkLoginStore] setOneTalkLoggedIn state updated', isLoggedIn, held.id);
  publish();
}

/** A page that did not know its seller's id at first does not report again. Its rows tell. */
export function learnSellerFrom(rows: readonly {ownerAliId: string}[]): void {
  const id = rows.at(-1)?.ownerAliId;
  if (held.isLoggedIn && id && id !== held.id) setOneTalkLoggedIn(true, {id});
}

export function resetOneTalkLoginState(): void {
  held = {isLoggedIn: false, lastUpdatedAt: Date.now()};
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
