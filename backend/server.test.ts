/** @jest-environment ./backend/nodeEnvironment.ts */
import {accountHolder} from './rules/points.ts';
import {startBackend, type Backend, type BackendControls} from './server.ts';
import {createTestClient, type StreamEvent, type TestClient} from './testing/testClient.ts';

let backend: Backend;
let controls: BackendControls;
let client: TestClient;
let stranger: TestClient;
let chatId: number;

beforeEach(async () => {
  backend = await startBackend({controls: true, seed: 'empty', pace: 0});
  if (!backend.controls) throw new Error('The controls are missing');
  controls = backend.controls;
  const session = controls.signIn();
  client = createTestClient(backend.url, session.access_token);
  const other = controls.state.users.insert();
  stranger = createTestClient(backend.url, controls.signIn(other.user_id).access_token);
  chatId = controls.state.chats.insert({user_id: session.user_id}).id;
});

afterEach(() => backend.stop());

const typesOf = (events: StreamEvent[]) =>
  events.map(({data}) => data.type ?? (data.done ? 'done' : 'close'));

const textOf = (events: StreamEvent[], type: string) =>
  events
    .filter(({data}) => data.type === type)
    .map(({data}) => data.v)
    .join('');

const messages = async () => (await client.call('GET', `/web/chats/${chatId}/messages`)).body.data;

const reply = (value: unknown) => ({
  message: String(value),
  resume_value: {type: 'selection', value, approval_id: null, remember_today: false, resume_at: ''},
});

describe('sign-in', () => {
  const phone = {type: 'phone', phone: '+8613800138000'};

  it('opens a session with any six digits but 000000, once a code was sent', async () => {
    const visitor = createTestClient(backend.url);
    const login = async (token: string) =>
      (await visitor.call('POST', '/web/auth/login-otp', {...phone, token})).body;

    expect(await login('123456')).toEqual({error: '验证码已过期，请重新获取'});
    await visitor.call('POST', '/web/auth/otp', phone);
    expect(await login('000000')).toEqual({error: '验证码错误'});
    const session = await login('123456');
    const info = await createTestClient(backend.url, session.access_token).call(
      'GET',
      `/web/user-info/${session.user_id}`,
    );
    expect(info).toMatchObject({status: 200, body: {phone: '8613800138000', first_accessed: true}});
  });

  it('deletes an account only with codes for its own contacts', async () => {
    const visitor = createTestClient(backend.url);
    const [user] = controls.state.users.all();
    await visitor.call('POST', '/web/auth/otp', {type: 'phone', phone: '+8613900000000'});
    const remove = () =>
      visitor.call('DELETE', '/web/auth/account', {
        user_id: user?.user_id,
        type: 'phone',
        phone_otp: '123456',
      });
    expect((await remove()).status).toBe(400);
    await visitor.call('POST', '/web/auth/otp-custom', {type: 'phone', phone: user?.phone});
    expect((await remove()).status).toBe(200);
    expect((await client.call('GET', '/web/chats')).status).toBe(401);
  });
});

it.each([
  ['a missing device header', () => client.call('GET', '/web/chats', undefined, {'X-OS': ''}), 400],
  ['an unknown token', () => createTestClient(backend.url, 'x').call('GET', '/web/chats'), 401],
  ['a token on a public call', () => client.call('GET', '/web/documentation?key=TERMS'), 400],
  ['a body of the wrong form', () => client.call('PATCH', `/web/chats/${chatId}`, {name: 5}), 400],
  ['another user’s chat', () => stranger.call('GET', `/web/chats/${chatId}/messages`), 404],
  ['another user’s folder', () => stranger.call('POST', '/storage/v1/object/avatars/users/1/a.jpg', 1), 403],
  [
    'a path that leaves its bucket',
    () => client.call('GET', '/storage/v1/object/public/chat-image/%2e%2e%2ffiles/a.md'),
    400,
  ],
  ['operations by a seller', () => client.call('POST', '/web/organization', {name: 'A', phone: '1'}), 403],
])('refuses %s', async (_what, send, status) => {
  expect((await send()).status).toBe(status);
});

describe('answers', () => {
  it('stores what the stream told, names the chat and books the charge', async () => {
    const before = controls.state.demoUser.available_points;
    const asked = await client.ask(chatId, {message: '帮我找德国的球阀采购商'});
    expect(typesOf(asked).slice(0, 2)).toEqual(['query_message', 'response_message']);
    expect(typesOf(asked).slice(-3)).toEqual(['interrupt', 'done', 'close']);

    const [, waiting] = await messages();
    expect(waiting.thinking_seconds).toBeGreaterThan(0);
    const answered = await client.ask(chatId, {...reply(0), message_id: waiting.id});
    const [question, answer, ...rest] = await messages();
    expect(rest).toEqual([]);
    expect(question).toMatchObject({type: 'USER', message: '帮我找德国的球阀采购商'});
    expect(answer).toMatchObject({id: waiting.id, type: 'SYSTEM', thinking: false, total_points: 50});
    expect(answer.message).toBe(textOf(answered, 'f'));
    expect(answer.status).toBe(textOf(asked, 'i') + textOf(answered, 'i'));
    expect(answer.interrupts).toMatchObject([{resume_value: {value: 0}}]);

    const {data: chat} = (await client.call('GET', `/web/chats/${chatId}`)).body;
    expect(chat).toMatchObject({name: '德国球阀客户挖掘', chat_card_title: '德国球阀采购商'});
    const path = `/web/prospect/companies?chat_card_id=${chat.chat_card_id}`;
    expect((await client.call('GET', path)).body.total).toBe(chat.prospect_company_count);
    expect(controls.state.demoUser.available_points).toBe(before - 50);

    // A later list is not the one that is meant.
    await client.ask(chatId, {message: '帮我找意大利的球阀采购商'});
    await client.ask(chatId, {message: '帮我获取更多客户：德国球阀采购商'});
    expect((await client.call('GET', path)).body.total).toBeGreaterThan(chat.prospect_company_count);
  });

  it('drafts a reply to an inquirer without a word that is meant for the seller', async () => {
    Object.assign(controls.state.chats.get(chatId)!, {inquirer_id: 1, inquirer_name: 'Anna'});
    const events = await client.ask(chatId, {
      message: '结合我们与询盘人的完整聊天记录，帮我草拟一段合适的回应',
    });
    expect(textOf(events, 'f')).toMatch(/^Dear Anna,\P{Script=Han}+$/u);
    expect(typesOf(events)).toContain('inquirer_reply');
  });

  it("looks into an inquirer's own company, not into one whose name begins alike", async () => {
    const {companies, chats, demoUser} = controls.state;
    companies.insert({user_id: demoUser.user_id, display_name: 'Ironbark Bay Water Products'});
    const inquirer_company_name = 'Ironbark Bay Process Equipment';
    Object.assign(chats.get(chatId)!, {inquirer_id: 1, inquirer_company_name, inquirer_country: 'Australia'});
    await client.ask(chatId, {message: '请对国家「Australia」进行背调，并给出结论与证据。'});
    expect(companies.group(demoUser.user_id).at(-1)).toMatchObject({
      display_name: inquirer_company_name,
      location: expect.stringContaining('澳大利亚'),
    });
  });

  it('takes the reply to a question beside an event without one', async () => {
    const ask = (v: unknown) => ({event: {type: 'interrupt', v}});
    controls.scriptAnswer(chatId, {steps: [ask({message: '继续吗？'}), ask(null)]});
    await client.ask(chatId, {message: '查Acme'});
    const [, waiting] = await messages();
    controls.scriptAnswer(chatId, {steps: []});
    await client.ask(chatId, {...reply(0), message_id: waiting.id});
    expect((await messages())[1].interrupts).toMatchObject([{resume_value: {value: 0}}, null]);
  });

  it('gives a client that lost its line every event once, also one cut in the middle', async () => {
    const text = (v: string) => ({event: {type: 'f', v}});
    controls.scriptAnswer(chatId, {
      steps: [text('一'), {breakConnection: true, inside: {type: 'f', v: '二'}}, {pause: 50}, text('三')],
    });
    const first = await client.ask(chatId, {message: '数到三'});
    const lastEventId = first.at(-1)?.id ?? '';
    const second = await client.ask(chatId, {}, {lastEventId});
    expect(textOf([...first, ...second], 'f')).toBe('一二三');
    expect(typesOf(second).slice(-2)).toEqual(['done', 'close']);

    const again = await client.ask(chatId, {}, {lastEventId: second.at(-1)?.id ?? ''});
    expect(typesOf(again)).toEqual(['close']);
  });

  it('tells a client without an event id the whole answer so far', async () => {
    const more = Promise.withResolvers<void>();
    controls.scriptAnswer(chatId, {
      steps: [{event: {type: 'f', v: '前半'}}, {until: more.promise}, {event: {type: 'f', v: '后半'}}],
    });
    const first = client.ask(chatId, {message: '继续'});
    await controls.waitForRequest('POST /chats/:id/messages', {since: 0});
    const resumed = client.ask(chatId, {}, {lastEventId: ''});
    await controls.waitForRequest(request => request.query.check === 'true', {since: 0});
    setTimeout(more.resolve, 20);
    const [whole, ...rest] = await resumed;
    expect(whole?.data).toMatchObject({type: 'response_message', v: {message: '前半'}});
    expect(textOf(rest, 'f')).toBe('后半');
    await first;
  });

  it('stops', async () => {
    controls.scriptAnswer(chatId, {steps: [{event: {type: 'f', v: '长文'}}, {pause: 60_000}]});
    const stream = client.ask(chatId, {message: '写长文'});
    await controls.waitForRequest('POST /chats/:id/messages', {since: 0});
    const stop = () => client.call('POST', `/web/chats/${chatId}/stop`);
    expect((await stop()).body).toEqual({data: {stopped: true}});
    expect(typesOf(await stream).slice(-3)).toEqual(['stopped', 'done', 'close']);
    expect((await stop()).body).toEqual({data: {stopped: false}});
    expect((await messages()).at(-1)).toMatchObject({type: 'CANCELLED', message: '长文'});
  });

  it('asks for points first', async () => {
    const [user] = controls.state.users.all();
    if (user) user.available_points = 0;
    const path = `/web/chats/${chatId}/messages?check=false`;
    const body = controls.state.messages.size;
    await expect(client.ask(chatId, {message: '你好'})).rejects.toThrow('402');
    expect(controls.state.messages.size).toBe(body);
    expect(controls.requestsTo(`POST ${path.slice(4).split('?')[0]}`)).toHaveLength(1);
  });
});

it('shows the public only files of shared messages', async () => {
  await client.call('PATCH', `/web/chats/${chatId}`, {name: '越南'});
  await client.ask(chatId, {message: '分析越南蝶阀市场'});
  const [, answer] = await messages();
  const visitor = createTestClient(backend.url);
  const path = `/web/sharing/file/${answer.report_key}`;
  expect((await visitor.call('GET', path)).status).toBe(404);

  const selection = {name: '越南', message_ids: [answer.id], chat_id: chatId};
  const {group} = (await client.call('POST', '/web/sharing/messages', selection)).body;
  const shared = await visitor.call('GET', `/web/sharing?hash=${group.meta.hash}`);
  expect(shared.body.messages.data).toMatchObject([{id: answer.id}]);
  expect((await visitor.call('GET', path)).body.content).toContain('# 越南蝶阀市场分析');

  await client.call('DELETE', `/web/sharing/${group.id}`);
  expect((await visitor.call('GET', path)).status).toBe(404);
});

it("publishes no file through a stranger's message that links it", async () => {
  await client.ask(chatId, {message: '分析越南蝶阀市场'});
  const [, {report_key: key}] = await messages();
  const {state} = controls;
  const chat = state.chats.insert({user_id: state.users.all().at(-1)!.user_id});
  const bait = state.messages.insert({chat_id: chat.id, message: `[看](${key})`});
  const selection = {name: '看', message_ids: [bait.id], chat_id: chat.id};
  expect((await stranger.call('POST', '/web/sharing/messages', selection)).status).toBe(200);
  expect((await createTestClient(backend.url).call('GET', `/web/sharing/file/${key}`)).status).toBe(404);
});

it("shows an administrator his member's reports and tags, until the organisation is ended", async () => {
  const {state} = controls;
  const [member, leader] = [state.demoUser, state.users.all().at(-1)!];
  await client.ask(chatId, {message: '分析越南蝶阀市场'});
  await client.call('POST', '/web/prospect/tags', {name: '重点', sort_order: 1});
  const [, {report_key: key}] = await messages();
  const {id: org_id} = state.organizations.insert({name: '海贸'});
  state.memberships.insert({org_id, user_id: leader.user_id, user_role: 'super_admin'});
  state.memberships.insert({org_id, user_id: member.user_id});
  const seen = async () => [
    (await stranger.call('GET', `/storage/v1/object/authenticated/files/${key}`)).status,
    (await stranger.call('GET', `/web/chats/${chatId}/messages`)).status,
    JSON.stringify((await stranger.call('GET', '/web/prospect/tags')).body).includes('"重点"'),
    accountHolder(state, member) === leader,
    (await client.call('GET', `/web/organization/${org_id}/users`)).status,
    (await client.call('GET', `/web/organization/${org_id}/points/details`)).status,
  ];
  expect(await seen()).toEqual([200, 200, true, true, 200, 403]);

  member.platform = {is_platform_admin: true, can_view: false, can_edit: true};
  await client.call('POST', `/web/organization/${org_id}/deactivate`);
  expect(await seen()).toEqual([404, 404, false, false, 403, 403]);
});

it('lets an applicant in once he is approved', async () => {
  const visitor = createTestClient(backend.url);
  const contact = {type: 'email', email: 'a@b.cn'};
  const decide = (named: object) =>
    client.call('POST', '/web/auth/registrations/approval', {...named, approval_status: 'approved'});
  async function signIn() {
    await visitor.call('POST', '/web/auth/otp', contact);
    return (await visitor.call('POST', '/web/auth/login-otp', {...contact, token: '123456'})).status;
  }
  controls.state.demoUser.is_registration_admin = true;
  controls.state.applications.insert({email: contact.email});

  expect((await decide({})).status).toBe(400);
  expect(await signIn()).toBe(403);
  await decide({email: contact.email});
  expect(await signIn()).toBe(200);
});

it('shows each reader of a list the rows he may see', async () => {
  const {state} = controls;
  const person = (name: string) => {
    const user = state.users.insert({user_id: name});
    state.chats.insert({user_id: name, created_at: '2026-01-05T20:00:00.000000'});
    return user;
  };
  const organization = state.organizations.insert();
  const join = (name: string, user_role: 'admin' | 'member') =>
    state.memberships.insert({org_id: organization.id, user_id: person(name).user_id, user_role});
  join('chief', 'admin');
  join('member', 'member');
  person('outsider');
  person('staff').platform = {is_platform_admin: true, can_view: true, can_edit: false};

  const owners = async (reader: string, query = '') => {
    const {access_token} = controls.signIn(reader);
    const {body} = await createTestClient(backend.url, access_token).call('GET', `/web/chats${query}`);
    return body.data.map((chat: {user_id: string}) => chat.user_id).toSorted();
  };
  expect(await owners('member')).toEqual(['member']);
  expect(await owners('chief')).toEqual(['chief', 'member']);
  expect(await owners('outsider', '?specific_user_id=member')).toEqual(['outsider']);
  expect(await owners('staff', '?specific_user_id=member')).toEqual(['member']);
  // Days are those of the Chinese calendar.
  expect(await owners('staff', '?date=2026-01-05')).toEqual([]);
  expect(await owners('staff', '?date=2026-01-06')).toHaveLength(4);
});

it('lets a test hold, break and replace replies', async () => {
  const held = controls.hold('GET /chats');
  const list = client.call('GET', '/web/chats');
  expect((await held.arrived).headers['x-os']).toBe('android');
  held.release();
  expect((await list).status).toBe(200);

  controls.fail('GET /chats', {status: 503, times: 1});
  expect((await client.call('GET', '/web/chats')).status).toBe(503);
  controls.fail('GET /chats/:id', {dropConnection: true, times: 1});
  await expect(client.call('GET', `/web/chats/${chatId}`)).rejects.toThrow();
  controls.reply('GET /chats', {json: {data: []}, times: 1});
  expect((await client.call('GET', '/web/chats')).body).toEqual({data: []});
  expect((await client.call('GET', '/web/chats')).body.total).toBe(1);
});
