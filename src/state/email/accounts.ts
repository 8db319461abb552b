import {
  createEmailAccount,
  deleteEmailAccount,
  listEmailAccounts,
  listEmailProviders,
  type EmailAccount,
} from '@/api/email';
import {createAnswerOrder} from '@/core/answerOrder';
import {phaseAfterFailure} from '@/core/loadPhase';
import {showToast} from '@/core/toast';
import type {AccountMembers, EmailAccess} from './types';

export function accountMembers({get, set, watchSession}: EmailAccess): AccountMembers {
  const order = createAnswerOrder();

  /** The backend has made the change, so it holds here too, whatever becomes of the reload. */
  async function takeChange(emailAccounts: EmailAccount[]): Promise<void> {
    order.show(order.ask());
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
    emailProviders: [],
    providersPhase: 'unread',

    async refreshEmailAccounts() {
      const isSameSession = watchSession();
      const question = order.ask();
      const isWanted = () => isSameSession() && !order.isOutdated(question);
      try {
        const emailAccounts = await listEmailAccounts();
        if (isWanted()) {
          order.show(question);
          set({emailAccounts, accountsPhase: 'read'});
          leaveRemovedMailbox();
        }
        return emailAccounts;
      } catch (failure) {
        if (isWanted()) set({accountsPhase: phaseAfterFailure(get().accountsPhase)});
        throw failure;
      }
    },

    async checkMailboxes() {
      await get()
        .refreshEmailAccounts()
        .catch(error => console.warn('[Email] Failed to reload the accounts:', error));
    },

    async refreshEmailProviders() {
      const isSameSession = watchSession();
      try {
        const emailProviders = await listEmailProviders();
        if (isSameSession()) set({emailProviders, providersPhase: 'read'});
      } catch (failure) {
        if (isSameSession()) set({providersPhase: phaseAfterFailure(get().providersPhase)});
        throw failure;
      }
    },

    async addEmailAccount(request) {
      const isSameSession = watchSession();
      const held = new Set(get().emailAccounts.map(account => account.id));
      const added = await createEmailAccount(request).catch(async failure => {
        // Its answer may have been lost, or another device was quicker: then it is there all the same.
        await get().checkMailboxes();
        const found = get().emailAccounts.find(({email}) => email === request.email);
        if (!found || held.has(found.id)) throw failure;
        return found;
      });
      if (isSameSession()) await takeChange([...accountsBut(added?.id), ...(added ? [added] : [])]);
    },

    async removeEmailAccount(id) {
      const isSameSession = watchSession();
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
