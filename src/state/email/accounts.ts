import {createEmailAccount, deleteEmailAccount, listEmailAccounts, type EmailAccount} from '@/api/email';
import {createAnswerOrder} from '@/core/answerOrder';
import type {AccountMembers, EmailAccess} from './types';

export function accountMembers({get, set, watchSession}: EmailAccess): AccountMembers {
  const order = createAnswerOrder();

  /** The backend has made the change, so it holds here too, whatever becomes of the reload. */
  async function takeChange(emailAccounts: EmailAccount[]): Promise<void> {
    order.show(order.ask());
    set({emailAccounts});
    await get()
      .refreshEmailAccounts()
      .catch(error => console.warn('[Email] Failed to reload the accounts:', error));
  }

  const accountsBut = (id?: number) => get().emailAccounts.filter(account => account.id !== id);

  return {
    emailAccounts: [],
    emailProviders: [],

    async refreshEmailAccounts() {
      const isSameSession = watchSession();
      const question = order.ask();
      const emailAccounts = await listEmailAccounts();
      if (isSameSession() && !order.isOutdated(question)) {
        order.show(question);
        set({emailAccounts});
      }
      return emailAccounts;
    },

    async addEmailAccount(request) {
      const isSameSession = watchSession();
      const added = await createEmailAccount(request);
      if (isSameSession()) await takeChange([...accountsBut(added?.id), ...(added ? [added] : [])]);
    },

    async removeEmailAccount(id) {
      const isSameSession = watchSession();
      await deleteEmailAccount(id);
      if (!isSameSession()) return;
      if (get().selectedEmailAccount?.id === id) void get().setSelectedEmailAccount(null);
      await takeChange(accountsBut(id));
    },
  };
}
