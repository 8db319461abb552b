import {listEmailFolders} from '@/api/email';
import {SELECTED_MAILBOX_KEY} from '@/core/session/deviceOwner';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {EmailAccess, SelectionMembers} from './types';

export const INBOX = 'INBOX';

const IN_APP = {namespace: 'app'} as const;

const NOTHING_SELECTED = {
  selectedEmailAccount: null,
  emailFolders: [],
  foldersPhase: 'unread' as const,
  selectedEmailFolder: null,
  selectedEmailId: null,
};

export function selectionMembers({get, set, ask, askMailbox, questions}: EmailAccess): SelectionMembers {
  return {
    ...NOTHING_SELECTED,

    async setSelectedEmailAccount(account) {
      // One mailbox's folders never stand under another, not even while that one's are on their way.
      if (account?.id !== get().selectedEmailAccount?.id) {
        questions.outdate('folders');
        set({...NOTHING_SELECTED, selectedEmailAccount: account});
      }
      try {
        const storage = getGlobalStorageManager();
        if (account) await storage.set(SELECTED_MAILBOX_KEY, String(account.id), IN_APP);
        else await storage.remove(SELECTED_MAILBOX_KEY, IN_APP);
      } catch (error) {
        console.warn('Failed to persist selectedEmailAccount:', error);
      }
    },

    setSelectedEmailFolder: selectedEmailFolder => set({selectedEmailFolder}),
    setSelectedEmailId: selectedEmailId => set({selectedEmailId}),

    async refreshEmailFolders(account = get().selectedEmailAccount) {
      if (!account) return undefined;
      const all = await ask('folders', askMailbox(account.id, 'folders', listEmailFolders(account.id)));
      const emailFolders = all?.filter(folder => folder.selectable);
      if (emailFolders) {
        const {selectedEmailFolder: open} = get();
        const first = emailFolders.find(folder => folder.name === INBOX) ?? emailFolders[0];
        const isStillThere =
          emailFolders.length === 0 || emailFolders.some(folder => folder.name === open?.name);
        set({emailFolders, foldersPhase: 'read', selectedEmailFolder: isStillThere ? open : (first ?? null)});
      }
      return emailFolders;
    },

    async readMailboxAgain() {
      const {selectedEmailAccount, selectedEmailFolder, foldersPhase, ...email} = get();
      if (!selectedEmailAccount) await email.refreshEmailAccounts();
      // Known from the last visit, a folder can be open before the others are listed.
      else if (foldersPhase !== 'read') await email.refreshEmailFolders();
      if (selectedEmailFolder) await email.refreshEmailList();
    },
  };
}
