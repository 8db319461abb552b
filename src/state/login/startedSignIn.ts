import type {StoreApi} from 'zustand';
import {createDrafts} from '@/core/drafts/createDrafts';
import {isRecord} from '@/core/readers';
import {BLANK_FORM, isBindingMethod} from './contact';
import type {LoginContext} from './LoginContext';
import {RESEND_SECONDS} from './oneTimeCode';

// Browsers of phones drop a page while its user reads the message with the code.
const KEPT_MS = 15 * 60_000;

/** What somebody who applies for access has typed or chosen. */
const ANSWERS = [
  'applicantContact',
  'organizationName',
  'jobTitle',
  'purpose',
  'sourceChannel',
] as const satisfies (keyof LoginContext)[];

const MEMBERS = [
  'loginMethod',
  'agreedToTerms',
  'desktopLoginStep',
  'codeSent',
  'userType',
  'submitSuccess',
  ...ANSWERS,
] as const satisfies (keyof LoginContext)[];

type Started = Pick<LoginContext, (typeof MEMBERS)[number]> & {email: string; phone: string};

const drafts = createDrafts('signIn', value => {
  const {at, started} = isRecord(value) ? value : {};
  if (!isRecord(started) || Date.now() - Number(at) > KEPT_MS) return undefined;
  return {at: Number(at), started: started as Started};
});

const hasBegun = (login: LoginContext) =>
  login.loginForm.email !== '' || login.loginForm.phone !== '' || ANSWERS.some(name => login[name] !== '');

/** Keeps a sign-in that has begun over a new start, without its codes. */
export function keepStartedSignIn(store: StoreApi<LoginContext>, hasSession: boolean): () => void {
  const held = drafts.read('');
  // With a session only a binding goes on, and without one only a sign-in.
  const isDue = held && isBindingMethod(held.started.loginMethod) === hasSession;
  // The rest has come to its end: whoever signs in next must not find the last user's number.
  if (held && !isDue) drafts.write('', undefined);
  if (isDue && !hasBegun(store.getState())) {
    const {email, phone, ...members} = held.started;
    store.setState({...members, loginForm: {...BLANK_FORM, email, phone}});
    const secondsLeft = RESEND_SECONDS - Math.floor((Date.now() - (members.codeSent?.at ?? 0)) / 1000);
    if (secondsLeft > 0) store.getState().setOtpCountdown(secondsLeft);
  }

  return store.subscribe((now, before) => {
    if (now.loginForm === before.loginForm && MEMBERS.every(name => now[name] === before[name])) return;
    const {email, phone} = now.loginForm;
    const members = Object.fromEntries(MEMBERS.map(name => [name, now[name]])) as Started;
    drafts.write('', hasBegun(now) ? {at: Date.now(), started: {...members, email, phone}} : undefined);
  });
}
