import {randomBytes} from 'node:crypto';
import {
  newChat,
  newCompany,
  newFile,
  newInquirer,
  newInquirerMessage,
  newLedgerEntry,
  newMail,
  newMessage,
  newMessageGroup,
  newTradeFile,
  newUser,
} from './newRows.ts';
import type {
  Application,
  ChatMessage,
  Conversation,
  FileItem,
  Inquirer,
  InquirerMessage,
  MemberPackage,
  NotifyMessage,
  ProspectCompany,
  ProspectTag,
  RechargePackage,
  Session,
  TradeFile,
} from './records.ts';
import type {
  FavoriteFile,
  LedgerEntry,
  Mail,
  MailAccount,
  Membership,
  MessageGroup,
  Notice,
  Order,
  Organization,
  Owned,
  StoredObject,
  User,
  Version,
} from './rows.ts';
import {Table} from './table.ts';
import {DAY, serverTime} from './time.ts';

/** Everything the backend knows. It lives as long as the process. */
export class State {
  readonly users = new Table<User>(1001, newUser);
  readonly sessions = new Map<string, {user_id: string; expires_at: number}>();
  /** Contacts to which a code was sent, with the moment of sending. */
  readonly codes = new Map<string, number>();
  readonly applications = new Table<Application>(1, id => ({
    id,
    user_id: '',
    user_type: 'individual',
    usage_purpose: '',
    created_at: serverTime(),
    approval_status: 'pending',
  }));

  readonly versions = new Table<Version>(1, id => ({
    id,
    version: '1.5.24',
    created_at: serverTime(),
    changelog: '',
  }));
  readonly notices = new Table<Notice>(1, id => ({
    id,
    title: '',
    content: '',
    image_url: '',
    status: 1,
    read_by: new Set(),
  }));
  readonly documents = new Map<string, string>();

  readonly chats = new Table<Conversation>(801, newChat, chat => chat.user_id);
  readonly messages = new Table<ChatMessage>(5001, newMessage, message => message.chat_id);
  readonly files = new Table<Omit<FileItem, 'url'>>(3001, newFile);
  readonly tradeFiles = new Table<Owned<TradeFile> & {id: number}>(701, newTradeFile);
  readonly favoriteGroups = new Table<MessageGroup>(401, newMessageGroup);
  readonly favoriteFiles = new Table<FavoriteFile>(451, id => ({id, user_id: '', file_id: 0}));
  readonly sharings = new Table<MessageGroup>(501, newMessageGroup);

  readonly inquirers = new Table<Owned<Inquirer>>(601, newInquirer);
  readonly inquirerMessages = new Table<InquirerMessage>(60001, newInquirerMessage, row => row.inquirer_id);

  readonly companies = new Table<ProspectCompany>(9001, newCompany, company => company.user_id);
  readonly tags = new Table<ProspectTag>(51, id => ({
    id,
    name: '',
    color: '',
    sort_order: 0,
    user_id: '',
    is_deleted: false,
  }));

  readonly ledger = new Table<LedgerEntry>(20001, newLedgerEntry, entry => entry.user_id);
  readonly rechargePackages: RechargePackage[] = [];
  readonly memberPackages: MemberPackage[] = [];
  readonly orders = new Table<Order>(1, id => ({
    id,
    user_id: '',
    bizOrderNo: '',
    payBody: '',
    status: 'pending',
  }));
  readonly notifyMessages = new Table<Owned<NotifyMessage>>(1, id => ({
    id,
    user_id: '',
    type: 'free',
    created_at: serverTime(),
  }));

  readonly organizations = new Table<Organization>(11, id => ({
    id,
    name: '',
    seat_limit: null,
    is_active: true,
  }));
  readonly memberships = new Table<Membership>(101, id => ({
    id,
    org_id: 0,
    user_id: '',
    user_role: 'member',
    status: 'active',
    created_at: serverTime(),
    quota_enabled: false,
    quota_points: null,
  }));

  readonly mailProviders: {id: number; name: string}[] = [];
  readonly mailAccounts = new Table<MailAccount>(21, id => ({
    id,
    user_id: '',
    email: '',
    email_provider_id: 0,
    folders: [{name: 'INBOX', selectable: true}],
  }));
  readonly mails = new Table<Mail>(30001, newMail, mail => mail.account_id);

  /** Object storage by "<bucket>/<path>". */
  readonly objects = new Map<string, StoredObject>();

  /** Numbers for prospect lists and other things that have no table. */
  #nextNumber = 31;
  nextNumber(): number {
    return this.#nextNumber++;
  }

  /** The demonstration account, which every seed begins with. */
  get demoUser(): User {
    const [first] = this.users.all();
    if (!first) throw new Error('There is no user');
    return first;
  }

  userByUuid(userId: string): User | undefined {
    return this.users.find(user => user.user_id === userId);
  }

  openSession(userId: string): Session {
    const session = {
      access_token: randomBytes(24).toString('hex'),
      refresh_token: randomBytes(24).toString('hex'),
      expires_at: Math.floor((Date.now() + 30 * DAY) / 1000),
      user_id: userId,
    };
    this.sessions.set(session.access_token, {user_id: userId, expires_at: session.expires_at});
    return session;
  }
}
