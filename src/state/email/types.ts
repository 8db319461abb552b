import type {
  EmailAccount,
  EmailFolder,
  EmailMessage,
  EmailMessageDetail,
  MailboxProvider,
  NewEmailAccount,
} from '@/api/email';
import type {LoadPhase} from '@/core/loadPhase';
import type {ListState} from '../lists/listReader';
import type {Questions} from '@/core/questions';

/** Where the reading of one folder stands. */
export interface Paging extends Omit<ListState<EmailMessage>, 'rows'> {
  /** The user waits for the newest mails. */
  isLoading: boolean;
}

export interface PageMembers {
  /** Messages in a page. */
  EMAIL_LIMIT: number;
  getEmailListKey(account: EmailAccount, folder: EmailFolder): string;
  /** By list key, for every folder that was opened. */
  emailList: Record<string, EmailMessage[]>;
  paging: Record<string, Paging>;
  /**
   * Reads from the top on, quietly when it is a refresh; with another offset what follows the held mails. Account and
   * folder default to the selected ones. Gives what is held then.
   */
  fetchEmailList(
    offset: number,
    options?: {refresh?: boolean},
    account?: EmailAccount | null,
    folder?: EmailFolder | null,
  ): Promise<EmailMessage[] | undefined>;
  /** The selected folder's next page, if it may have one. False when that led no further. */
  loadMoreEmails(): Promise<boolean>;
  /** Looks for new mails in the selected folder. */
  refreshEmailList(): Promise<void>;
  /** Does so unless the folder was read no longer ago. */
  lookForEmails(goodForMs: number): void;
  /** It was deleted or moved elsewhere, and others may have been with it. */
  forgetEmail(id: number): Promise<void>;
  /** A message with its text. */
  readEmail(id: number): Promise<EmailMessageDetail | undefined>;
  /** Its text is before the user, which every device is to know. */
  noteEmailSeen(id: number): Promise<void>;
}

export interface AccountMembers {
  emailAccounts: EmailAccount[];
  accountsPhase: LoadPhase;
  /** As typed so far, for a mailbox that is being added. A secret, so it is held here and stored nowhere. */
  newMailboxCode: string;
  emailProviders: MailboxProvider[];
  providersPhase: LoadPhase;
  /**
   * By mailbox: why its server gives no folders or no mails, in its own words. A code that is void has to be replaced
   * by the user.
   */
  refusals: Record<number, {folders?: string; mails?: string}>;
  refreshEmailAccounts(): Promise<EmailAccount[]>;
  /** Reads them again, because one may have been removed elsewhere. */
  checkMailboxes(): Promise<void>;
  refreshEmailProviders(): Promise<void>;
  /** These two fail only when their own request does. */
  addEmailAccount(request: NewEmailAccount): Promise<void>;
  removeEmailAccount(id: number): Promise<void>;
}

export interface SelectionMembers {
  selectedEmailAccount: EmailAccount | null;
  setSelectedEmailAccount(account: EmailAccount | null): Promise<void>;
  /** The selectable ones of the selected account. */
  emailFolders: EmailFolder[];
  foldersPhase: LoadPhase;
  selectedEmailFolder: EmailFolder | null;
  setSelectedEmailFolder(folder: EmailFolder): void;
  /** Also selects the inbox, or else the first folder. */
  refreshEmailFolders(account?: EmailAccount | null): Promise<EmailFolder[] | undefined>;
  /** All that did not come of the selected mailbox, and its open folder. Without one, the mailboxes. */
  readMailboxAgain(): Promise<void>;
  selectedEmailId: number | null;
  setSelectedEmailId(id: number | null): void;
}

export type EmailState = PageMembers & AccountMembers & SelectionMembers;

export interface EmailAccess {
  get(): EmailState;
  set(change: Partial<EmailState>): void;
  /** Notes a failure and hands it on. Gives nothing for an answer that no longer counts. */
  ask<Data>(subject: 'providers' | 'accounts' | 'folders', request: Promise<Data>): Promise<Data | undefined>;
  /** Puts a question to a mailbox's server, and remembers whether that refused. */
  askMailbox<Data>(accountId: number, subject: 'folders' | 'mails', question: Promise<Data>): Promise<Data>;
  questions: Questions;
}
