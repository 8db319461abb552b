import {shareFile} from '@/device/media/files';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {setGlobalToastAdapter} from '@/core/toast';
import {muteConsole} from '@/testing/muteConsole';
import {sessionOf} from '@/testing/testWorkspace';
import type {ProspectCompany} from './types';
import {createCustomerStore, type CustomerStore} from './customerStore';
import {tellMoment} from '@/state/freshness/freshness';

jest.mock('@/device/media/files', () => ({shareFile: jest.fn(async () => 'shared')}));

const company = (id: number, more: Partial<ProspectCompany> = {}): ProspectCompany => ({
  id,
  display_name: `C${id}`,
  ...more,
});

let server: TestServer;
let customers: CustomerStore;
let stopListening: () => void;
/** What the backend holds now. */
let book: ProspectCompany[];
let held: {path: string; release: () => void}[];
let isHeld: (request: SentRequest) => boolean;
const toasts: string[] = [];

const state = () => customers.store.getState();
const ids = () => state().companies.map(({id}) => id);
const asked = (part: string) => server.requests.filter(({path}) => path.includes(part));
const settle = async () => {
  for (let turn = 0; turn < 30; turn++) await new Promise(resolve => setImmediate(resolve));
};
const around = {isAdmin: false, isCompact: true, listOfChat: () => 31};

/** The reply as it was when the request arrived, however long it is under way. */
function answer(request: SentRequest): Response | Promise<Response> {
  const reply = replyTo(request);
  if (!isHeld(request)) return reply;
  return new Promise(resolve => {
    held.push({path: request.path, release: () => resolve(reply)});
  });
}

function replyTo({method, path}: SentRequest): Response {
  const [route = '', search] = path.split('?');
  const card = Number(new URLSearchParams(search).get('chat_card_id'));
  if (route.endsWith('/companies')) {
    const rows = book.filter(({chat_card_ids}) => !card || chat_card_ids?.includes(card));
    const page = Number(new URLSearchParams(search).get('page'));
    return json({data: rows.slice((page - 1) * 50, page * 50), total: rows.length, page, page_size: 50});
  }
  if (route.endsWith('/batch/tags')) return json({data: {created_count: 1}});
  if (route.endsWith('/export')) return new Response('xlsx');
  if (route.endsWith('/tags')) return json({data: [{id: 1, name: '重点'}]});
  const id = Number(/companies\/(\d+)/.exec(route)?.[1]);
  if (method === 'POST') return json({data: {id, is_read: true}});
  const found = book.find(other => other.id === id);
  return found ? json({data: found}) : json({error: '没有'}, 404);
}

beforeEach(async () => {
  await signIn('T');
  muteConsole();
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  server = new TestServer();
  server.replyWith(answer);
  held = [];
  isHeld = () => false;
  book = [company(1, {chat_card_ids: [31]}), company(2, {chat_card_ids: [31]}), company(3)];
  customers = createCustomerStore();
  stopListening = customers.listen();
});

afterEach(() => stopListening());

async function start(userId = 'u1') {
  customers.follow({...around, session: sessionOf(userId)});
  emitCrossPlatformEvent('customer:adminFiltersChanged', null);
  await settle();
}

it('loads companies and tags once when somebody signs in', async () => {
  await start();
  expect(ids()).toEqual([1, 2, 3]);
  expect(state().tags).toEqual([{id: 1, name: '重点'}]);
  expect(server.requests).toHaveLength(2);
});

it('lets a company go that was deleted while it was marked as read', async () => {
  await start();
  isHeld = () => true;
  void state().markCompanyAsRead(1);
  await settle();
  book = book.slice(1);
  void state().refreshCompanies();
  await settle();
  isHeld = () => false;
  for (const {release} of held) {
    release();
    await settle();
  }
  await state().refreshCompanies();
  expect(ids()).toEqual([2, 3]);
});

it('shows a new user nothing of the former one, whose late answers change nothing', async () => {
  await start();
  state().toggleCompanySelected(1);
  state().openCompanyDetailFromChat(1, 12);
  state().setCompanyListSortMode('discover_asc');
  isHeld = ({path}) => path.includes('/companies');
  void state().refreshCompanies();
  await settle();

  book = [];
  customers.follow({...around, session: sessionOf('u2')});
  held[0]?.release();
  await settle();
  expect(state()).toMatchObject({
    companies: [],
    selectedCompanyIds: [],
    selectedCompanyId: null,
    companyDetailChatId: null,
    companyListSortMode: 'discover_asc',
  });
});

it('keeps the list when a load fails', async () => {
  await start();
  server.replyWith({error: '坏了'}, 500);
  expect(await state().refreshCompanies()).toHaveLength(3);
  expect(await state().refreshSpecificCompany(1)).toBeNull();
  expect(ids()).toEqual([1, 2, 3]);
});

it('looks through the administrator filter that is in force, whichever answer comes last', async () => {
  await start();
  isHeld = ({path}) => !path.includes('specific_user_id');
  void state().refreshCompanies();
  await settle();
  emitCrossPlatformEvent('customer:adminFiltersChanged', {specific_user_id: 'u9'});
  book = [company(9)];
  await state().refreshCompanies({chat_card_id: 7});
  expect(server.last?.path).toMatch(/chat_card_id=7.*specific_user_id=u9/);
  await state().refreshCompanies();
  held[0]?.release();
  await settle();
  expect(ids()).toEqual([9]);
});

it('reads a prospect list by itself while the book is still on its way', async () => {
  isHeld = ({path}) => path.includes('/companies?') && !path.includes('chat_card_id');
  await start();
  expect(state()).toMatchObject({companiesPhase: 'unread', chatCardPhases: {}});
  await state().refreshCompanies({chat_card_id: 31});
  expect(ids()).toEqual([1, 2]);
  expect(state()).toMatchObject({companiesPhase: 'unread', chatCardPhases: {31: 'read'}});
  for (const {release} of held) release();
  await settle();
  expect(ids()).toEqual([1, 2, 3]);
  expect(state().companiesPhase).toBe('read');
});

describe('a long book', () => {
  const page = ({path}: SentRequest) => Number(/[?&]page=(\d+)/.exec(path)?.[1]);
  const askedPages = () => asked('/companies?').map(page);
  const everyPage = Array.from({length: 20}, (_, at) => at + 1);

  async function openBook() {
    await start();
    void state().refreshCompanies();
    await settle();
  }

  beforeEach(() => {
    book = Array.from({length: 1000}, (_, id) => company(1000 - id));
  });

  it('costs a start one request, and as many an answer that has found companies', async () => {
    await start();
    book.unshift(company(1001, {chat_card_ids: [31]}));
    emitCrossPlatformEvent('customer:refreshCompanies', {});
    await settle();
    expect(askedPages()).toEqual([1, 1]);
    expect(ids()).toHaveLength(51);
    expect(state().companiesPhase).toBe('unread');
  });

  it('is read no further because a prospect list has brought companies from its depth', async () => {
    book = book.map((row, at) => (at < 600 ? row : {...row, chat_card_ids: [31], phone: '1'}));
    await start();
    await state().refreshCompanies({chat_card_id: 31});
    server.requests = [];
    emitCrossPlatformEvent('customer:refreshCompanies', {});
    await settle();
    expect(askedPages()).toEqual([1]);
    expect(ids()).toHaveLength(450);
  });

  it('shows its first page at once, and reads the others four at a time', async () => {
    isHeld = request => page(request) > 1;
    await openBook();
    expect(ids()).toHaveLength(50);
    expect(state().companiesPhase).toBe('unread');
    let most = 0;
    while (held.length > 0) {
      most = Math.max(most, held.length);
      held.shift()!.release();
      await settle();
    }
    expect(most).toBe(4);
    expect(ids()).toHaveLength(1000);
    expect(state().companiesPhase).toBe('read');
  });

  it.each<[what: string, change: () => void, pages: number[]]>([
    ['nothing new', () => undefined, [1]],
    ['new companies on the first page', () => book.unshift(company(1001), company(1002)), [1]],
    ['a company changed elsewhere', () => (book[3] = {...book[3]!, phone: '1'}), [1]],
    // As far as the page that tells of it, with those asked for beside it.
    ['a company gone', () => book.splice(700, 1), everyPage.slice(0, 17)],
  ])('is compared with the server: %s', async (what, change, pages) => {
    await openBook();
    const before = state().companies;
    server.requests = [];
    change();
    await state().refreshCompanies();
    expect(askedPages().sort((a, b) => a - b)).toEqual(pages);
    expect(new Set(ids())).toEqual(new Set(book.map(({id}) => id)));
    expect(state().companies === before).toBe(what === 'nothing new');
  });

  it('keeps what came when a page is refused, says that it failed, and heals', async () => {
    server.replyWith((request: SentRequest) =>
      page(request) === 9 ? json({error: '没有权限'}, 403) : answer(request),
    );
    await openBook();
    expect(state().companiesPhase).toBe('failed');
    expect(ids().length).toBeGreaterThan(50);
    server.replyWith(answer);
    await state().refreshCompanies();
    expect(state().companiesPhase).toBe('read');
    expect(ids()).toHaveLength(1000);
  });

  it('has a company that was found while it was read', async () => {
    isHeld = request => page(request) > 1;
    await openBook();
    book.unshift(company(1001));
    isHeld = () => false;
    for (const {release} of held) release();
    await settle();
    expect(ids()).toContain(1001);
    expect(ids()).toHaveLength(1001);
  });
});

it('lets no older answer undo what happened since', async () => {
  await start();
  isHeld = ({method, path}) => method === 'GET' && path.includes('/companies');
  void state().refreshCompanies();
  void state().refreshSpecificCompany(2);
  await settle();

  await state().markCompanyAsRead(1);
  isHeld = () => false;
  book = [company(1, {is_read: true}), company(2, {phone: '1'}), company(3), company(4)];
  emitCrossPlatformEvent('customer:refreshCompanyBasic', {id: 2});
  emitCrossPlatformEvent('customer:refreshCompanyBasic', {id: 4});
  await settle();

  for (const {release} of held) release();
  await settle();
  expect(state().companies).toMatchObject([{id: 1, is_read: true}, {id: 2, phone: '1'}, {id: 3}, {id: 4}]);
});

it('lists a company once that moved to the next page while the list was read', async () => {
  book = [company(1), company(2), company(1, {phone: '1'})];
  await start();
  expect(ids()).toEqual([1, 2]);
});

it('lays a fresh record over the old one, in its place', async () => {
  await start();
  state().setCompanies([company(1, {phone: '1', industry: 'A'}), company(2)]);
  book = [{id: 1, industry: null}];
  await state().refreshSpecificCompany(1);
  expect(state().companies).toEqual([
    company(1, {display_name: 'C1', phone: '1', industry: null}),
    company(2),
  ]);
});

it('reads the company that a page on a phone opens, once for all who ask', async () => {
  await start();
  state().setSelectedCompanyId(2);
  await state().refreshSpecificCompany(2);
  expect(asked('/companies/2')).toHaveLength(1);
});

it('bundles the news of one answer', async () => {
  await start();
  server.requests = [];
  jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask']});
  for (let news = 0; news < 50; news++) {
    emitCrossPlatformEvent('customer:refreshCompanies', {});
    await jest.advanceTimersByTimeAsync(100);
  }
  expect(asked('/companies')).toHaveLength(1);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(asked('/companies')).toHaveLength(2);
  jest.useRealTimers();
});

it('shows a new tag though a load from before it answers last', async () => {
  await start();
  jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate']});
  isHeld = () => true;
  const older = state().refreshTags();
  await settle();
  jest.advanceTimersByTime(1000);
  jest.useRealTimers();
  server.replyWith({data: [{id: 2, name: '新的'}]});
  await state().refreshTags();
  held[0]!.release();
  await older;
  expect(state().tags).toEqual([{id: 2, name: '新的'}]);
});

it('marks a company read once', async () => {
  await start();
  await Promise.all([state().markCompanyAsRead(1), state().markCompanyAsRead(1)]);
  expect(await state().markCompanyAsRead(1)).toBe(true);
  expect(asked('/companies/1/read')).toHaveLength(1);
  expect(state().companies[0]?.is_read).toBe(true);

  customers.follow({...around, isAdmin: true, session: sessionOf('u1')});
  expect(await state().markCompanyAsRead(2)).toBe(false);
  expect(await state().batchAddTagsToCompanies([2], [1])).toBe(false);
  expect(asked('/companies/2/read')).toHaveLength(0);
});

it('tags many companies with one request, and tells why it cannot', async () => {
  book = [
    company(1, {tags: [{id: 7, name: '旧的'}]}),
    company(2, {tags: [{id: 1, name: '重点'}]}),
    company(3),
  ];
  await start();
  server.requests = [];
  expect(await state().batchAddTagsToCompanies([1, 2], [1])).toBe(true);
  expect(server.requests.map(({body}) => body)).toEqual([{company_basic_ids: [1, 2], company_tag_ids: [1]}]);
  expect(state().companies.map(({tags}) => tags?.map(({id}) => id))).toEqual([[7, 1], [1], undefined]);

  server.replyWith({error: '标签不存在'}, 404);
  expect(await state().batchAddTagsToCompanies([3], [1])).toBe(false);
  expect(toasts).toEqual(['标签不存在']);
  await settle();

  const replies = [json({}, 502), json({data: {created_count: 1}})];
  server.replyWith(() => replies.shift()!);
  expect(await state().batchAddTagsToCompanies([3], [1])).toBe(true);
});

it('reads the list of a chat again whose answer has ended, however old it is', async () => {
  book = Array.from({length: 120}, (_, id) => company(120 - id, id > 100 ? {chat_card_ids: [31]} : {}));
  await start();
  await state().refreshCompanies({chat_card_id: 31});
  book[110]!.phone = '1';
  tellMoment('answerEnded', {chatId: 12});
  await settle();
  expect(state().companies.find(({id}) => id === book[110]!.id)?.phone).toBe('1');
});

it('reads the companies that a question was about, however deep in the book they stand', async () => {
  book = Array.from({length: 120}, (_, id) => company(120 - id));
  await start();
  const [first, second] = [book[80]!, book[110]!];
  book = book.map(row => (row === first || row === second ? {...row, key_contact: [{name: 'Anna'}]} : row));
  tellMoment('answerEnded', {chatId: 12, companyIds: [first.id, second.id]});
  await settle();
  const withContacts = state().companies.filter(({key_contact}) => key_contact);
  expect(withContacts.map(({id}) => id)).toEqual([first.id, second.id]);
});

it('reads the book, and not each of them, after a question about all companies', async () => {
  book = Array.from({length: 120}, (_, id) => company(120 - id));
  await start();
  tellMoment('answerEnded', {chatId: 12, companyIds: book.map(({id}) => id)});
  await settle();
  expect(ids()).toEqual(book.map(({id}) => id));
  expect(asked('/companies/')).toEqual([]);
});

it('reads a list that was asked for too early, or for other companies', async () => {
  void state().refreshCompanies({chat_card_id: 31});
  await start();
  expect(state().chatCardPhases).toEqual({31: 'read'});
  emitCrossPlatformEvent('customer:adminFiltersChanged', {specific_user_id: 'u9'});
  expect(state().chatCardPhases).toEqual({});
  await settle();
  expect(state().chatCardPhases).toEqual({31: 'read'});
});

it('knows of a company that is not there whether the server has none', async () => {
  await start();
  await state().refreshSpecificCompany(8);
  server.replyWith({error: '坏了'}, 500);
  await state().refreshSpecificCompany(9);
  expect(state().missingPhases).toEqual({8: 'read', 9: 'failed'});
});

it('exports the chosen companies under a name of its own where the server gives none', async () => {
  await start();
  expect(await state().exportSelectedCompanies([])).toBe(false);
  expect(await state().exportSelectedCompanies([2, 1])).toBe(true);
  expect(server.last?.path).toContain('company_basic_ids=2%2C1');
  expect(shareFile).toHaveBeenCalledWith(expect.objectContaining({name: 'prospect-companies.xlsx'}));
});

it('exports more companies than one address holds as several files, or as none', async () => {
  await start();
  const chosen = Array.from({length: 4001}, (_, index) => 1_000_000_000 + index);
  jest.mocked(shareFile).mockClear();
  server.requests = [];
  const progress: number[][] = [];
  expect(await state().exportSelectedCompanies(chosen, (...step) => progress.push(step))).toBe(true);
  const addresses = server.requests.map(({path}) => path);
  const asked = addresses.flatMap(path =>
    new URLSearchParams(path.split('?')[1]).get('company_basic_ids')!.split(','),
  );
  expect(asked.map(Number)).toEqual(chosen);
  expect(Math.max(...addresses.map(path => path.length))).toBeLessThan(8000);
  const names = () => jest.mocked(shareFile).mock.calls.map(([{name}]) => name);
  expect(names()).toEqual(addresses.map((_, part) => `prospect-companies-${part + 1}.xlsx`));
  expect(progress).toEqual(addresses.map((_, part) => [part + 1, addresses.length]));

  jest.mocked(shareFile).mockClear();
  server.replyWith(({path}: SentRequest) =>
    path.endsWith(String(chosen.at(-1))) ? json({error: '坏了'}, 500) : new Response('xlsx'),
  );
  expect(await state().exportSelectedCompanies(chosen)).toBe(false);
  expect(names()).toEqual([]);
  expect(toasts).toEqual(['导出失败：坏了']);
});

it.each([
  ['exported', '/export', () => state().exportSelectedCompanies(state().selectedCompanyIds)],
  ['tagged', '/batch/tags', () => state().batchAddTagsToCompanies(state().selectedCompanyIds, [1])],
])('lets go of a selected company that was found to be gone as they were %s', async (...row) => {
  const [, route, act] = row;
  book = Array.from({length: 120}, (_, id) => company(120 - id, {chat_card_ids: [31]}));
  await start();
  await state().refreshCompanies({chat_card_id: 31});
  state().toggleSelectAll([100, 20]);
  book = book.filter(({id}) => id !== 20);
  server.replyWith((request: SentRequest) =>
    request.path.includes(route) && state().isCompanySelected(20)
      ? json({error: '公司不存在'}, 404)
      : replyTo(request),
  );
  expect(await act()).toBe(false);
  await settle();
  expect(state().selectedCompanyIds).toEqual([100]);
  expect(await act()).toBe(true);
});

it('selects single companies, groups and all', async () => {
  await start();
  const {toggleSelectAll, toggleCompanySelected, clearSelectedCompanies, isCompanySelected} = state();
  toggleCompanySelected(1);
  toggleCompanySelected(3);
  toggleSelectAll([3, 4]);
  expect(state().selectedCompanyIds).toEqual([1, 3, 4]);
  toggleSelectAll([3, 4]);
  expect(state()).toMatchObject({selectedCompanyIds: [1], selectedCount: 1, allVisibleSelected: false});
  toggleSelectAll([]);
  expect(state()).toMatchObject({selectedCompanyIds: [1, 2, 3], allVisibleSelected: true});
  expect(isCompanySelected(2)).toBe(true);
  clearSelectedCompanies();
  state().setCompanies([]);
  toggleSelectAll();
  expect(state()).toMatchObject({selectedCompanyIds: [], allVisibleSelected: false});
});
