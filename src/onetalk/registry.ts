import type {PageApi} from './pageApi';

let factory: (() => PageApi) | undefined;

/** Makes a host's page the one that the app talks to. */
export function registerOneTalkAPI(next: () => PageApi): void {
  factory = next;
  console.debug('[OneTalkAPI] OneTalk API factory registered');
}

export function unregisterOneTalkAPI(): void {
  factory = undefined;
  console.debug('[OneTalkAPI] OneTalk API factory unregistered');
}

export const isOneTalkAPIRegistered = (): boolean => factory !== undefined;

/** The page of the host that is shown now; nothing while there is none. Ask at every use: hosts come and go. */
export function getOneTalkAPI(): PageApi | undefined {
  try {
    return factory?.();
  } catch (failure) {
    console.error('[OneTalkAPI] Failed to get API from factory:', failure);
    return undefined;
  }
}

let renewal: (() => void) | undefined;

/** A host whose page did not load offers to load it again, until the returned function is called. */
export function offerPageRenewal(renew: () => void): () => void {
  renewal = renew;
  return () => void (renewal = undefined);
}

/** For whoever needs the page: loads it again if it could not load. */
export const renewFailedPage = (): void => renewal?.();
