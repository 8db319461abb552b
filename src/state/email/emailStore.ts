import {createStore} from 'zustand';
import {RequestError} from '@/api/results';
import {createRetries} from '@/core/request/retries';
import {keepFresh} from '../freshness/freshness';
import {accountMembers} from './accounts';
import {pageMembers, shownPaging} from './pages';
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

    async function load(subject: string, ask: () => Promise<unknown>): Promise<void> {
      const noAnswer = await ask().then(
        () => false,
        error => error instanceof RequestError && error.noAnswer,
      );
      if (isSameSession()) retries.note(subject, noAnswer, () => load(subject, ask));
    }
    const {
      refreshEmailAccounts,
      checkMailboxes,
      refreshEmailProviders,
      refreshEmailFolders,
      refreshEmailList,
      loadMoreEmails,
    } = store.getState();
    const loadProviders = () => load('providers', refreshEmailProviders);
    const loadAccounts = () => load('accounts', refreshEmailAccounts);
    void loadProviders();
    void loadAccounts();

    const stopFollowing = [
      keepFresh('mailboxes', checkMailboxes),
      keepFresh('openMailFolder', refreshEmailList),
      keepFresh('failedLoads', () => {
        const state = store.getState();
        if (state.providersPhase === 'failed') void loadProviders();
        if (state.accountsPhase === 'failed') void loadAccounts();
        if (state.foldersPhase === 'failed') void load('folders', refreshEmailFolders);
        if (shownPaging(state).phase === 'failed') void refreshEmailList();
        else if (shownPaging(state).isCutOff) void loadMoreEmails();
      }),
    ];

    return () => {
      session++;
      for (const stop of stopFollowing) stop();
      retries.stop();
      store.setState(store.getInitialState());
    };
  }

  return {store, startSession};
}
