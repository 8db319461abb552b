import {useMemo} from 'react';
import type {EmailAccount, EmailFolder} from '@/api/email';
import type {OpenThing} from '@/navigation/place/places';
import {useOpenThing} from '@/navigation/place/useOpenThing';
import {useEmailContext} from '@/state/email/EmailContext';

interface OpenMail extends OpenThing {
  account: EmailAccount | null;
  folder: EmailFolder | null;
  mailId: number | null;
}

/** The mail page's place: the mail that is read, and the folder of the mailbox that is listed. */
export function useOpenMailAgain(): boolean {
  const accounts = useEmailContext(email => email.emailAccounts);
  const areAccountsKnown = useEmailContext(email => email.accountsPhase === 'read');
  const account = useEmailContext(email => email.selectedEmailAccount);
  const folder = useEmailContext(email => email.selectedEmailFolder);
  const mailId = useEmailContext(email => email.selectedEmailId);
  const hasFolders = useEmailContext(email => email.emailFolders.length > 0);
  const selectAccount = useEmailContext(email => email.setSelectedEmailAccount);
  const selectFolder = useEmailContext(email => email.setSelectedEmailFolder);
  const selectMail = useEmailContext(email => email.setSelectedEmailId);
  const refreshEmailFolders = useEmailContext(email => email.refreshEmailFolders);

  const open = useMemo<OpenMail>(
    () => ({
      key: account ? `${account.id} ${folder?.name ?? ''} ${mailId ?? ''}` : '',
      account,
      folder,
      mailId,
    }),
    [account, folder, mailId],
  );

  const isUnbound = (opened: OpenMail) =>
    areAccountsKnown && opened.account !== null && accounts.every(({id}) => id !== opened.account?.id);

  function show(opened: OpenMail) {
    const wanted = isUnbound(opened) ? {account: null, folder: null, mailId: null} : opened;
    const isOtherAccount = wanted.account?.id !== account?.id;
    if (isOtherAccount) void selectAccount(wanted.account);
    if (wanted.folder && (isOtherAccount || wanted.folder.name !== folder?.name)) selectFolder(wanted.folder);
    selectMail(wanted.mailId);
    if (wanted.account && (isOtherAccount || !hasFolders)) {
      refreshEmailFolders(wanted.account).catch(error =>
        console.warn('[Email] Failed to load the folders:', error),
      );
    }
  }

  // Another folder filters the list, and opens nothing.
  return useOpenThing('mail', open, {
    show,
    isInPlaceOf: before => before.mailId === mailId || isUnbound(before),
  });
}
