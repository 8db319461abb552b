import {createStore} from 'zustand';
import {listEmailProviders} from '@/api/email';
import {RequestError} from '@/api/results';
import {createRetries} from '@/core/request/retries';
import {accountMembers} from './accounts';
import {pageMembers} from './pages';
import {selectionMembers} from './selection';
import type {EmailAccess, EmailState} from './types';

export function createEmailStore() {
  let session = 0;
  const watchSession = () => {
    const watched = session;
    return () => session === watched;
  };
  const store = createStore<EmailState>((set, get) => {
    const access: EmailAccess = {get, set, watchSession};
    return {...accountMembers(access), ...selectionMembers(access), ...pageMembers(access)};
  });

  /** Loads what a signed-in user has. The result ends the session, and drops all of it. */
  function startSession(): () => void {
    const isSameSession = watchSession();
    const retries = createRetries();

    // A refusal leaves its list empty and shows nothing.
    async function load(subject: string, ask: () => Promise<unknown>): Promise<void> {
      const noAnswer = await ask().then(
        () => false,
        error => error instanceof RequestError && error.noAnswer,
      );
      if (isSameSession()) retries.note(subject, noAnswer, () => load(subject, ask));
    }
    void load('providers', async () => {
      const emailProviders = await listEmailProviders();
      if (isSameSession()) store.setState({emailProviders});
    });
    void load('accounts', store.getState().refreshEmailAccounts);

    return () => {
      session++;
      retries.stop();
      store.setState(store.getInitialState());
    };
  }

  return {store, startSession};
}
