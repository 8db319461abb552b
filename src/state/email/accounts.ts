import {
  createEmailAccount,
  deleteEmailAccount,
  listEmailAccounts,
  listEmailProviders,
  type EmailAccount,
} from '@/api/email';
import {thrownRefusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import type {AccountMembers, EmailAccess} from './types';

export function accountMembers({get, set, ask, questions}: EmailAccess): AccountMembers {
  /** The backend has made the change, so it holds here too, whatever becomes of the reload. */
  async function takeChange(emailAccounts: EmailAccount[]): Promise<void> {
    questions.outdate('accounts');
    set({emailAccounts});
    await get().checkMailboxes();
  }

  function leaveRemovedMailbox(): void {
    const {emailAccounts, selectedEmailAccount: open, setSelectedEmailAccount} = get();
    if (!open || emailAccounts.some(account => account.id === open.id)) return;
    void setSelectedEmailAccount(null);
    showToast('该邮箱已解绑', 'info');
  }

  const accountsBut = (id?: number) => get().emailAccounts.filter(account => account.id !== id);

  return {
    emailAccounts: [],
    accountsPhase: 'unread',
    newMailboxCode: '',
    emailProviders: [],
    providersPhase: 'unread',
    refusals: {},

    async refreshEmailAccounts() {
      const emailAccounts = await ask('accounts', listEmailAccounts());
      if (emailAccounts) {
        set({emailAccounts, accountsPhase: 'read'});
        leaveRemovedMailbox();
      }
      return get().emailAccounts;
    },

    async checkMailboxes() {
      await get()
        .refreshEmailAccounts()
        .catch(error => console.warn('[Email] Failed to reload the accounts:', error));
    },

    async refreshEmailProviders() {
      const emailProviders = await ask('providers', listEmailProviders());
      if (emailProviders) set({emailProviders, providersPhase: 'read'});
    },

    async addEmailAccount(request) {
      const isSameSession = questions.watch();
      const held = new Set(get().emailAccounts.map(account => account.id));
      const added = await createEmailAccount(request).catch(async failure => {
        // Its answer may have been lost, or another device was quicker: then it is there all the same.
        await get().checkMailboxes();
        const found = get().emailAccounts.find(
          ({email}) => email.toLowerCase() === request.email.toLowerCase(),
        );
        if (found && !held.has(found.id)) return found;
        if (!found || failure.noAnswer) throw failure;
        const reason = thrownRefusalText(failure, '该邮箱已绑定');
        throw new Error(`${reason}。如需更换授权码，请先解绑该邮箱，再重新添加`);
      });
      if (!isSameSession()) return;
      // One that was bound again has another code. What still fails says so itself.
      if (added && added.id === get().selectedEmailAccount?.id)
        get()
          .readMailboxAgain()
          .catch(() => undefined);
      await takeChange([...accountsBut(added?.id), ...(added ? [added] : [])]);
    },

    async removeEmailAccount(id) {
      const isSameSession = questions.watch();
      await deleteEmailAccount(id).catch(async failure => {
        await get().checkMailboxes();
        if (get().emailAccounts.some(account => account.id === id)) throw failure;
      });
      if (!isSameSession()) return;
      if (get().selectedEmailAccount?.id === id) void get().setSelectedEmailAccount(null);
      await takeChange(accountsBut(id));
    },
  };
}
