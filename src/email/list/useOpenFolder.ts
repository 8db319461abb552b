import {useCallback, useEffect, useEffectEvent, useState} from 'react';
import {AppState} from 'react-native';
import type {EmailAccount, EmailMessage} from '@/api/email';
import {useWhileInFront} from '@/navigation/useWhileInFront';
import {useEmailContext, useEmailStore} from '@/state/email/EmailProvider';
import {shownListKey, shownPaging, shownRefusal} from '@/state/email/pages';
import type {EmptyStateProps} from '@/ui/states/EmptyState';

const NO_MAILS: EmailMessage[] = [];

const CHECK_EVERY_MS = 5000;
/** Noticed at the next check, which makes a look a minute. */
const OLD_AFTER_MS = 55_000;
/** A server that refuses may lock out whoever asks often, or only have been busy. */
const REFUSED_FOR_MS = 595_000;

/** New mail comes without a word. Whoever only opens one mail after another still sees it in time. */
function useLookForNews(): void {
  const store = useEmailStore();
  useWhileInFront(
    useCallback(() => {
      const timer = setInterval(() => {
        if (AppState.currentState === 'background') return;
        const email = store.getState();
        email.lookForEmails(shownRefusal(email) ? REFUSED_FOR_MS : OLD_AFTER_MS);
      }, CHECK_EVERY_MS);
      return () => clearInterval(timer);
    }, [store]),
  );
}

/**
 * The selected folder's messages. Its first page is read whenever the folder is chosen or comes into sight, and every
 * minute while it is, and joins the rows that are there already.
 */
export function useOpenFolder() {
  const folder = useEmailContext(email => email.selectedEmailFolder);
  const listKey = useEmailContext(shownListKey);
  const mails = useEmailContext(email => email.emailList[listKey] ?? NO_MAILS);
  const paging = useEmailContext(shownPaging);
  const fetchEmailList = useEmailContext(email => email.fetchEmailList);

  const readFirstPage = useEffectEvent(() => void fetchEmailList(0, {refresh: mails.length > 0}));
  // By the record and not by its name: every mailbox has an "INBOX".
  useEffect(() => {
    if (folder) readFirstPage();
  }, [folder]);
  useLookForNews();

  return {folder, listKey, mails, ...paging};
}

/** What is known of the rows that the selected mailbox shows, and how it is read again. */
export function useRowsPhase(): Pick<EmptyStateProps, 'phase' | 'isRefused' | 'onRetry'> {
  const isRefused = useEmailContext(shownRefusal) !== '';
  const phase = useEmailContext(email =>
    email.selectedEmailFolder
      ? shownPaging(email).phase
      : email.selectedEmailAccount
        ? email.foldersPhase
        : email.accountsPhase,
  );
  const onRetry = useEmailContext(email => email.readMailboxAgain);
  return {phase, isRefused, onRetry};
}

/** Reads a mailbox's folders, upon which the store selects one. */
export function useFolderLoad() {
  const refreshEmailFolders = useEmailContext(email => email.refreshEmailFolders);
  const [loads, setLoads] = useState(0);
  const loadFolders = useCallback(
    async (account: EmailAccount) => {
      setLoads(count => count + 1);
      await refreshEmailFolders(account).catch(error => console.error('Failed to load email list:', error));
      setLoads(count => count - 1);
    },
    [refreshEmailFolders],
  );
  return {loadFolders, isLoadingFolders: loads > 0};
}
