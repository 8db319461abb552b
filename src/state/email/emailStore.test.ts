import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {tellMoment} from '../freshness/freshness';
import {createEmailStore} from './emailStore';
import {shownPaging, shownRefusal} from './pages';

const A = {id: 1, email: 'a@x.cn'};
const B = {id: 2, email: 'b@x.cn'};
const INBOX = {name: 'INBOX', selectable: true};
const SENT = {name: '&XfJT0ZAB-', selectable: true};

/** The higher its number, the newer. */
const mail = (id: number) => ({
  id,
  uid: String(id),
  date: new Date(id * 60_000).toISOString(),
  is_seen: readIds.has(id),
});
const from = (newest: number, count: number) => Array.from({length: count}, (_, at) => newest - at);

let server: TestServer;
let email: ReturnType<typeof createEmailStore>;
let endSession: () => void;
let onServer: number[];
const readIds = new Set<number>();
let special: (request: SentRequest) => Response | Promise<Response> | false;

const state = () => email.store.getState();
const heldIds = () => state().emailList['1-INBOX']?.map(({id}) => id);

function serve({path}: SentRequest): Response {
  if (path.endsWith('/read')) readIds.add(Number(path.split('/').at(-2)));
  if (path.startsWith('/email-account')) return json({data: [A, B]});
  if (path === '/email/1/folders') return json({data: [SENT, {name: 'Other'}, INBOX]});
  if (path === '/email/2/folders') return json({data: [SENT, {name: 'Inbox', selectable: true}]});
  const offset = Number(new URLSearchParams(path.split('?')[1]).get('offset'));
  return json({data: onServer.slice(offset, offset + 15).map(mail)});
}

/** Keeps back the answers to these requests until the result is called. */
function hold(part: string): () => Promise<void> {
  let release = () => {};
  const released = new Promise<void>(resolve => (release = resolve));
  special = request => request.path.includes(part) && released.then(() => serve(request));
  return () => {
    release();
    return settle();
  };
}

beforeEach(async () => {
  readIds.clear();
  muteConsole();
  await signIn('T1');
  onServer = from(100, 40);
  special = () => false;
  server = new TestServer();
  server.replyWith((request: SentRequest) => special(request) || serve(request));
  email = createEmailStore();
  endSession = email.startSession();
  await state().setSelectedEmailAccount(A);
  await state().refreshEmailFolders();
  await state().fetchEmailList(0);
});
afterEach(() => endSession());

it("shows no mailbox's folders under another, however late they come", async () => {
  expect(state()).toMatchObject({emailFolders: [SENT, INBOX], selectedEmailFolder: INBOX});
  const release = hold('/email/1/');
  void state().refreshEmailFolders();
  await state().setSelectedEmailAccount(B);
  expect(state()).toMatchObject({emailFolders: [], selectedEmailFolder: null});
  await state().refreshEmailFolders();
  await release();
  expect(state()).toMatchObject({emailFolders: [SENT, {name: 'Inbox'}], selectedEmailFolder: SENT});
});

it('keeps nothing of an ended session, not even what was under way', async () => {
  const release = hold('/email');
  void Promise.all([state().refreshEmailFolders(), state().refreshEmailAccounts(), state().loadMoreEmails()]);
  email.store.setState({newMailboxCode: 'secret'});
  endSession();
  await release();
  expect(state()).toEqual(email.store.getInitialState());
});

it.each([
  ['puts new mail on top', [102, 101, ...from(100, 40)], from(102, 17)],
  ['adds what a deletion moved up at the end', from(99, 39), from(99, 15)],
  ['drops what was deleted elsewhere', [100, ...from(97, 11)], [100, ...from(97, 11)]],
])('a refresh %s', async (_rule, ids, expected) => {
  const unchanged = state().emailList['1-INBOX']?.[3];
  onServer = ids;
  await state().fetchEmailList(0, {refresh: true});
  expect(heldIds()).toEqual(expected);
  expect(state().emailList['1-INBOX']).toContain(unchanged);
});

it.each([
  ['a refresh', () => state().fetchEmailList(0, {refresh: true})],
  ['a further page', () => state().loadMoreEmails()],
])('loses no mail when %s finds more than a page of it new', async (_load, load) => {
  await state().loadMoreEmails();
  onServer = from(120, 60);
  await load();
  for (let page = 2; page <= 4; page++) await state().loadMoreEmails();
  expect(heldIds()).toEqual(onServer);
});

it.each(['IMAP timeout', ''])('pages on after the failure "%s", to the last mail', async error => {
  special = () => json({error});
  expect(await state().loadMoreEmails()).toBe(false);
  special = () => false;
  for (let page = 2; page <= 4; page++) expect(await state().loadMoreEmails()).toBe(true);
  expect([heldIds(), shownPaging(state()).hasMore]).toEqual([from(100, 40), false]);
});

it.each([
  ['the folders', 200, () => state().refreshEmailFolders()],
  ['the folders', 400, () => state().refreshEmailFolders()],
  ['the mails', 200, () => state().refreshEmailList()],
])(
  "keeps the server's reason against %s, told with %i, until it answers again",
  async (_what, status, ask) => {
    special = () => json({error: '授权码已失效，请重新绑定邮箱'}, status);
    await ask()?.catch(() => undefined);
    expect([heldIds(), shownRefusal(state())]).toEqual([from(100, 15), '授权码已失效，请重新绑定邮箱']);
    special = () => Promise.reject(new TypeError('Failed to fetch'));
    await ask()?.catch(() => undefined);
    expect(shownRefusal(state())).toBe('授权码已失效，请重新绑定邮箱');
    special = () => false;
    await ask();
    expect(shownRefusal(state())).toBe('');
  },
);

it('keeps the reason against the mails while the folders are still listed', async () => {
  special = ({path}) => path.startsWith('/email/messages') && json({error: '授权码已失效'});
  await state().refreshEmailList();
  await state().refreshEmailFolders();
  expect(shownRefusal(state())).toBe('授权码已失效');
});

it('knows of each list whether it was read, and reads again what was refused', async () => {
  special = ({path}) => path.startsWith('/email') && json({error: 'IMAP timeout'}, 500);
  endSession();
  endSession = email.startSession();
  await settle();
  await state().setSelectedEmailAccount(A);
  expect(state()).toMatchObject({accountsPhase: 'failed', providersPhase: 'failed', foldersPhase: 'unread'});
  await state()
    .refreshEmailFolders()
    .catch(() => undefined);
  expect(state().foldersPhase).toBe('failed');

  special = () => false;
  const {refreshEmailAccounts, refreshEmailProviders, refreshEmailFolders} = state();
  await Promise.all([refreshEmailAccounts(), refreshEmailProviders(), refreshEmailFolders()]);
  expect(state()).toMatchObject({accountsPhase: 'read', providersPhase: 'read', foldersPhase: 'read'});
  special = () => json({error: 'IMAP timeout'}, 500);
  await state().fetchEmailList(0);
  expect(shownPaging(state()).phase).toBe('failed');
  special = () => false;
  await state().refreshEmailList();
  await settle();
  expect([shownPaging(state()).phase, heldIds()]).toEqual(['read', from(100, 15)]);

  onServer = from(101, 41);
  tellMoment('returned', {awayMs: 61_000});
  await settle();
  expect(heldIds()?.[0]).toBe(101);
});

it('asks an open mailbox again at once that was bound again with another code', async () => {
  special = () => json({error: '授权码已失效'});
  await state().refreshEmailList();
  expect(shownRefusal(state())).toBe('授权码已失效');
  special = ({method}) => method === 'POST' && json({data: A});
  await state().addEmailAccount({
    email_provider_id: 1,
    email: A.email,
    imap_username: A.email,
    imap_secret: 's',
  });
  await settle();
  expect([state().emailAccounts, shownRefusal(state())]).toEqual([[A, B], '']);
});

it('does not take a page with an unreadable mail for the last one', async () => {
  special = () => json({data: [{subject: 'no id'}, ...from(84, 14).map(mail)]});
  await state().loadMoreEmails();
  expect([heldIds()?.length, shownPaging(state()).hasMore]).toEqual([29, true]);
});

it.each([
  ['one mail', '/email/messages/90', ''],
  ['the whole mailbox', '/email/', '授权码已失效'],
])('learns from the folder that its server refuses %s', async (_what, refused, told) => {
  special = ({path}) => path.startsWith(refused) && json({error: '授权码已失效'});
  await expect(state().readEmail(90)).rejects.toThrow('授权码已失效');
  await settle();
  expect(shownRefusal(state())).toBe(told);
});

it('takes a seen mail for read, also where another folder is open by then', async () => {
  const reads = () => server.requests.filter(({path}) => path.endsWith('/read')).length;
  const release = hold('/read');
  void state().noteEmailSeen(98);
  state().setSelectedEmailFolder(SENT);
  await release();
  await state().noteEmailSeen(98);
  expect(reads()).toBe(1);
  expect(
    state()
      .emailList['1-INBOX']!.map(({is_seen}) => is_seen)
      .indexOf(true),
  ).toBe(2);
});

it('learns at a pull which mails were read elsewhere, on every page that is held', async () => {
  await state().loadMoreEmails();
  [95, 80, 72].forEach(id => readIds.add(id));
  onServer = [101, ...onServer];
  server.requests.length = 0;
  await state().refreshEmailList();
  await settle();
  const held = state().emailList['1-INBOX']!;
  expect(held.filter(({is_seen}) => is_seen).map(({id}) => id)).toEqual([95, 80, 72]);
  expect(heldIds()).toEqual(onServer.slice(0, 30));
  expect(server.requests).toHaveLength(4);
});

it('takes an accepted change of the mailboxes as done though the reload fails', async () => {
  const C = {id: 3, email: 'c@x.cn'};
  special = ({method}) => (method === 'GET' ? json({error: 'down'}, 500) : json({data: C}));
  await state().addEmailAccount({
    email_provider_id: 1,
    email: C.email,
    imap_username: C.email,
    imap_secret: 's',
  });
  await state().removeEmailAccount(A.id);
  expect(state()).toMatchObject({
    emailAccounts: [B, C],
    selectedEmailAccount: null,
    selectedEmailFolder: null,
  });
});

it.each([
  ['its folders', () => state().refreshEmailFolders()],
  ['its mails', () => state().refreshEmailList()],
])('leaves a mailbox that was removed elsewhere once %s are asked for', async (_what, ask) => {
  special = ({path}) =>
    path === '/email-account' ? json({data: [B]}) : json({error: '邮箱账号不存在'}, 404);
  await Promise.resolve(ask()).catch(() => undefined);
  await settle();
  expect(state()).toMatchObject({emailAccounts: [B], selectedEmailAccount: null, emailFolders: []});
});

it('asks again for the page that a lost connection has cut off', async () => {
  special = () => json({error: 'IMAP timeout'}, 500);
  await state().loadMoreEmails();
  expect(shownPaging(state())).toMatchObject({further: 'lost', hasMore: true});
  special = () => false;
  await state().loadMoreEmails();
  await settle();
  expect(shownPaging(state()).further).toBeUndefined();
  expect(heldIds()).toEqual(from(100, 29));
});

it('misses no mail after deletions elsewhere', async () => {
  await state().loadMoreEmails();
  onServer = onServer.filter(id => id !== 99 && id !== 86 && id !== 71);
  await state().loadMoreEmails();
  await settle();
  expect(heldIds()).toEqual(onServer);
});

it('forgets a mail that was deleted elsewhere, on whichever page it stood', async () => {
  await state().loadMoreEmails();
  onServer = onServer.filter(id => id !== 80);
  await state().forgetEmail(80);
  expect(heldIds()).toEqual(from(100, 29).filter(id => id !== 80));
});

it.each([
  ['whose answer was lost', () => Promise.reject(new TypeError('Failed to fetch')), /^网络/],
  [
    'that was added elsewhere meanwhile',
    () => json({error: '该邮箱已添加'}, 409),
    /^该邮箱已添加。.*请先解绑/,
  ],
])('has a new mailbox %s', async (_case, answer, refusal) => {
  const C = {id: 3, email: 'c@x.cn'};
  special = ({method, path}) =>
    method === 'POST' ? answer() : path === '/email-account' && json({data: [A, B, C]});
  await state().addEmailAccount({
    email_provider_id: 1,
    email: 'C@x.cn',
    imap_username: C.email,
    imap_secret: 's',
  });
  expect(state().emailAccounts).toEqual([A, B, C]);
  await expect(
    state().addEmailAccount({email_provider_id: 1, email: C.email, imap_username: C.email, imap_secret: 's'}),
  ).rejects.toThrow(refusal);
});
