import {createDrafts} from '@/core/drafts/createDrafts';
import {oneOf} from '@/core/readers';
import type {OneTalkLoginState} from './loginState';

/** It outlasts the app: the inbox often signs the seller out between two of its runs. */
const signIn = createDrafts('inboxSignIn', oneOf('there', 'lost', 'lostAndTold'));
const SELLER = 'seller';

/** Whether the inbox has signed the seller out by itself, and he has yet to sign in again. */
export const useLostSignIn = (): 'lost' | 'lostAndTold' | undefined => {
  const standing = signIn.useDraft(SELLER);
  return standing === 'there' ? undefined : standing;
};

/** True when a sign-in is found to be lost. */
export function noteSignIn({isLoggedIn, isSignedOut}: OneTalkLoginState): boolean {
  if (isLoggedIn) signIn.write(SELLER, 'there');
  if (!isSignedOut || signIn.read(SELLER) !== 'there') return false;
  signIn.write(SELLER, 'lost');
  return true;
}

export const noteLossTold = (): void => signIn.write(SELLER, 'lostAndTold');

/** He signs out himself. */
export const forgetSignIn = (): void => signIn.write(SELLER, undefined);
