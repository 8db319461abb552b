import {createStore} from 'zustand';
import {isMissing, RequestError} from '@/api/results';
import {phaseAfterFailure} from '@/core/loadPhase';
import {createQuestions} from '@/core/questions';
import {keepFresh} from '../freshness/freshness';
import {accountMembers} from './accounts';
import {pageMembers, refusalOf} from './pages';
import {selectionMembers} from './selection';
import type {EmailAccess, EmailState} from './types';

/** The operation that loads each subject, and where its phase stands. */
const LOADS = {
  providers: ['refreshEmailProviders', 'providersPhase'],
  accounts: ['refreshEmailAccounts', 'accountsPhase'],
  folders: ['refreshEmailFolders', 'foldersPhase'],
} as const;

export function createEmailStore() {
  let session = 0;
  const questions = createQuestions(() => session);

  /** What nobody waits for. Its failure stands in the phase. */
  async function loadQuietly(subject: keyof typeof LOADS): Promise<void> {
    const load = store.getState()[LOADS[subject][0]];
    await load().catch(failure => console.warn(`[Email] Failed to load the ${subject}:`, failure));
  }

  const ask: EmailAccess['ask'] = async (subject, request) => {
    const answer = await questions.ask(
      subject,
      request.then(
        data => ({data}),
        (failure: unknown) => ({failure, noAnswer: failure instanceof RequestError && failure.noAnswer}),
      ),
      () => loadQuietly(subject),
    );
    if (!answer || 'data' in answer) return answer?.data;
    const phase = LOADS[subject][1];
    store.setState({[phase]: phaseAfterFailure(store.getState()[phase])});
    throw answer.failure;
  };

  const askMailbox: EmailAccess['askMailbox'] = async (accountId, subject, question) => {
    const isWanted = questions.watch();
    function note(refusal: string): void {
      const {refusals} = store.getState();
      // Its folders may still be listed where no mail is given.
      const told = {...(subject === 'folders' && refusals[accountId]), [subject]: refusal};
      if (isWanted()) store.setState({refusals: {...refusals, [accountId]: told}});
    }
    try {
      const answer = await question;
      note('');
      return answer;
    } catch (failure) {
      // It may have been unbound elsewhere.
      if (isMissing(failure)) void store.getState().checkMailboxes();
      else if (refusalOf(failure)) note(refusalOf(failure));
      throw failure;
    }
  };

  const store = createStore<EmailState>((set, get) => {
    const access: EmailAccess = {get, set, ask, askMailbox, questions};
    return {...accountMembers(access), ...selectionMembers(access), ...pageMembers(access)};
  });

  /** Loads what a signed-in user has. The result ends the session, and drops all of it. */
  function startSession(): () => void {
    void loadQuietly('providers');
    void loadQuietly('accounts');

    const {checkMailboxes, refreshEmailList} = store.getState();
    const stopFollowing = [
      keepFresh('mailboxes', checkMailboxes),
      keepFresh('openMailFolder', refreshEmailList),
    ];

    return () => {
      session++;
      for (const stop of stopFollowing) stop();
      questions.stop();
      store.setState(store.getInitialState());
    };
  }

  return {store, startSession};
}
