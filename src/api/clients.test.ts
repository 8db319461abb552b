import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {signIn, TestServer} from '@/testing/testServer';
import {convertSessionToAuthData, loginWithJVerification, loginWithOtp, sendOtp} from './auth';
import {deleteNotifyMessage, getNotifyMessages, getPointsFlows, getRechargePackages} from './credits';
import {fileNameOf} from './download';
import {createEmailAccount, downloadEmailAttachmentNew, getEmailMessagesNew} from './email';
import {deleteGroup, getGroups} from './favorites';
import {addInquiryMessagesByAliId, createInquirerDataBatch, resolveInquirerIdByAli} from './inquirers';
import {createInvitationCode} from './invitationCodes';
import {getLatestNotification} from './notifications';
import {formatOpsApiError, getPlatformAdminStatus} from './operations';
import {
  exportOrganizationPointsDetails,
  inviteOrganizationUser,
  listOrganizationPointsDetails,
  respondOrganizationInvitation,
  updateOrganizationUserQuota,
} from './organization';
import {exportProspectCompanies, fetchAllProspectCompanies, getProspectTags} from './prospects';
import {createMessageSharing, getSharingByHash, getSharingFileByKey} from './sharing';
import {checkUserInfo, unbindEmail} from './userInfo';

let server: TestServer;

beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  server = new TestServer();
  await signIn('T1');
});

const user = {id: 1, user_id: 'u1', nickname: 'Li', username: 'li', email: 'li@example.com'};
const sharing = {name: '报告', message_ids: [7], chat_id: 12};

type Case = [rule: string, body: unknown, status: number, call: () => Promise<unknown>, result: unknown];

it.each<Case>([
  [
    'another code than 200 is a failure',
    {code: 500, message: '通知不可用'},
    200,
    () => getNotifyMessages(),
    {success: false, error: '通知不可用'},
  ],
  [
    'a code as text is a failure',
    {code: '200', data: []},
    200,
    () => getNotifyMessages(),
    {success: false, error: '获取通知消息失败'},
  ],
  ['a deletion has no data', {code: 200}, 200, () => deleteNotifyMessage(3), {success: true, data: null}],
  [
    'no packages are an empty list',
    {data: null},
    200,
    () => getRechargePackages('FIXED_PACKAGE'),
    {success: true, data: []},
  ],
  [
    'the ledger fills in what the reply leaves out',
    {},
    200,
    () => getPointsFlows('u1', 2, 100),
    {success: true, data: {items: [], total: 0, page: 2, page_size: 100}},
  ],
  [
    'a reply of another shape is refused',
    {id: '7'},
    200,
    () => inviteOrganizationUser(7, {email: 'a@b.c'}),
    {success: false, error: '请求失败'},
  ],
  [
    'another success status gives the data without success',
    {id: 7},
    201,
    () => respondOrganizationInvitation(7, {action: 'accept'}),
    {success: false, data: {id: 7}},
  ],
  ['creating a code expects 201', {data: 1}, 200, () => createInvitationCode(), {success: false, data: 1}],
  [
    'deleted tags are left out',
    {data: [{id: 1}, null, {id: 2, is_deleted: true}, {id: 3, is_deleted: false}]},
    200,
    () => getProspectTags(),
    {
      success: true,
      data: [
        {id: 1, name: ''},
        {id: 3, name: '', is_deleted: false},
      ],
    },
  ],
  [
    'a page of groups',
    {groups: [{id: 1, name: '阀', meta: {chat_id: 2}}], total: 1},
    200,
    () => getGroups(),
    {
      success: true,
      data: {data: [{id: 1, name: '阀', meta: {chat_id: 2}}], total: 1, page: 1, page_size: 20},
    },
  ],
  ['a deletion may have no body', null, 200, () => deleteGroup({id: 1}), {success: true, data: null}],
  [
    'a creation needs one',
    null,
    200,
    () => createMessageSharing(sharing),
    {success: false, error: 'Failed to create sharing group'},
  ],
  ['no notice', {}, 200, () => getLatestNotification(), {success: true, data: null}],
  ['no rights', {error: 'no'}, 403, () => getPlatformAdminStatus(), null],
  ['no such user', {error: 'no'}, 404, () => checkUserInfo('u1'), null],
  ['an incomplete user', {...user, nickname: '  '}, 200, () => checkUserInfo('u1'), null],
  ['a whole user', user, 200, () => checkUserInfo('u1'), user],
  [
    'a refused unbinding',
    {error: '验证码错误'},
    400,
    () => unbindEmail('u1', {email: 'a@b.c', otp: '123456'}),
    {success: false, error: '验证码错误'},
  ],
  [
    'an unknown conversation',
    {error: 'no'},
    404,
    () => resolveInquirerIdByAli({ali_inquirer_id: 'c', owner_ali_id: 'o'}),
    null,
  ],
  [
    'the inquirer 0',
    {data: {inquirer_id: 0}},
    200,
    () => resolveInquirerIdByAli({ali_inquirer_id: 'c', owner_ali_id: 'o'}),
    0,
  ],
  [
    'a sign-in without a reply',
    null,
    200,
    () => loginWithOtp({type: 'phone', phone: '+8613800138000', token: '123456'}),
    {success: false, error: '登录失败', errorCode: 'unknown_error'},
  ],
  [
    'a refused sign-in code',
    {},
    429,
    () => sendOtp({type: 'phone', phone: '+8613800138000'}),
    {success: false, error: '请求失败', noAnswer: true},
  ],
  [
    'a one-tap sign-in',
    {access_token: 'a', refresh_token: 'r', expires_at: 9, user_id: 'u1', phone: '8613800138000', extra: 1},
    200,
    () => loginWithJVerification({token: 'carrier'}),
    {
      success: true,
      user: {id: 'u1', email: '', phone: '8613800138000'},
      authData: {access_token: 'a', refresh_token: 'r', expires_at: 9, user_id: 'u1'},
    },
  ],
])('%s', async (_rule, body, status, call, result) => {
  server.replyWith(body, status);
  expect(await call()).toEqual(result);
});

it.each<[rule: string, body: unknown, status: number, call: () => Promise<unknown>, message: string]>([
  ['a batch expects 200', {data: []}, 201, () => createInquirerDataBatch(1, []), '批量创建询盘人数据失败'],
  [
    'a resolution needs an id',
    {data: {}},
    200,
    () => resolveInquirerIdByAli({ali_inquirer_id: 'c', owner_ali_id: 'o'}),
    '解析询盘人ID失败',
  ],
  [
    "the mail server's reason",
    {error: 'IMAP'},
    200,
    () => getEmailMessagesNew({account_id: 1, folder: 'INBOX', offset: 0, limit: 15}),
    'IMAP',
  ],
  [
    'a mailbox that is not there yet',
    {},
    202,
    () => createEmailAccount({email_provider_id: 1, email: 'a@b.c', imap_username: 'a', imap_secret: 's'}),
    'Failed to create email account',
  ],
])('throws: %s', async (_rule, body, status, call, message) => {
  server.replyWith(body, status);
  await expect(call()).rejects.toThrow(message);
});

it.each<[rule: string, call: () => Promise<unknown>, request: object]>([
  [
    'a conversation id as one segment, with the version of the form',
    () => addInquiryMessagesByAliId('a/b#c', {messages: [], owner_ali_id: 'o', unread_count: 0}),
    {
      path: '/inquirers/ali/a%2Fb%23c/messages',
      body: {messages: [], owner_ali_id: 'o', unread_count: 0, version: 2},
    },
  ],
  [
    'the one address that is given',
    () => inviteOrganizationUser(7, {email: '  ', phone: ' 8613800138000 '}),
    {path: '/organization/7/user', body: {phone: '8613800138000'}},
  ],
  [
    'a limit that is taken away',
    () => updateOrganizationUserQuota(7, 'u2', {quota_enabled: false}),
    {method: 'PATCH', body: {quota_enabled: false, quota_points: null}},
  ],
  [
    'a kind of entry that is 0',
    () => listOrganizationPointsDetails(7, {user_id: ' ', biz_type: 0}),
    {path: '/organization/7/points/details?page=1&page_size=20&biz_type=0'},
  ],
  [
    'the key of a shared file segment by segment',
    () => getSharingFileByKey('u1/12/报 告.md'),
    {path: '/sharing/file/u1/12/%E6%8A%A5%20%E5%91%8A.md'},
  ],
  ['a deletion with its body', () => deleteGroup({id: 5}), {method: 'DELETE', body: {id: 5}}],
])('sends %s', async (_rule, call, request) => {
  await call();
  expect(server.last).toMatchObject(request);
});

it('reads shared things without a token', async () => {
  await getSharingByHash('a1b2c3');
  expect(server.last?.path).toBe('/sharing?hash=a1b2c3&page=1&page_size=20');
  expect(server.last?.headers).not.toHaveProperty('Authorization');
});

it.each<[rule: string, call: () => Promise<unknown>, error: string]>([
  [
    'two addresses',
    () => inviteOrganizationUser(7, {email: 'a@b.c', phone: '1'}),
    'Only one of email or phone is allowed',
  ],
  [
    'a limit of 0',
    () => updateOrganizationUserQuota(7, 'u2', {quota_enabled: true, quota_points: 0}),
    'quota_points must be greater than 0 when quota_enabled is true',
  ],
  ['no companies', () => exportProspectCompanies([]), '请选择需要导出的公司'],
  [
    'a key that leads elsewhere',
    () => getSharingFileByKey('../../users'),
    'Failed to get sharing file detail',
  ],
])('refuses %s unsent', async (_rule, call, error) => {
  expect(await call()).toEqual({success: false, error});
  expect(server.requests).toEqual([]);
});

const rows = (count: number) => Array.from({length: count}, (_, id) => ({id}));

describe('the whole list of companies', () => {
  it.each<[rule: string, sizes: number[], total: number | undefined, requests: number]>([
    ['stops at the total', [50, 50, 20], 120, 3],
    ['reads on after short pages', [40, 40, 20], 100, 3],
    ['stops at a short page without a total', [50, 50, 7], undefined, 3],
    ['stops at an empty page', [50, 0], 70, 2],
    ['is empty after one request', [0], 0, 1],
  ])('%s', async (_rule, sizes, total, requests) => {
    server.replyWith(() => Response.json({data: rows(sizes[server.requests.length - 1] ?? 0), total}));
    const result = await fetchAllProspectCompanies();
    expect(result.data).toHaveLength(sizes.reduce((sum, size) => sum + size));
    expect(server.requests).toHaveLength(requests);
  });

  it('loses an unreadable row, and not the pages behind it', async () => {
    server.replyWith(() =>
      Response.json({data: server.requests.length === 1 ? [null, ...rows(49)] : rows(7)}),
    );
    expect((await fetchAllProspectCompanies()).data).toHaveLength(56);
  });

  it('fails as a whole when one page fails', async () => {
    server.replyWith(() =>
      server.requests.length < 3
        ? Response.json({data: rows(50), total: 200})
        : Response.json({error: '服务繁忙'}, {status: 500}),
    );
    expect(await fetchAllProspectCompanies()).toEqual({success: false, error: '服务繁忙', noAnswer: true});
  });
});

describe('a download', () => {
  it('leaves the session alone when it is refused', async () => {
    server.replyWith({error: 'expired'}, 401);
    expect(await exportProspectCompanies([12, 34])).toEqual({success: false, error: 'expired'});
    expect(server.last).toMatchObject({
      path: '/prospect/companies/export?company_basic_ids=12%2C34',
      headers: {Authorization: 'Bearer T1'},
    });
    expect(Object.keys(server.last?.headers ?? {})).toEqual(['Authorization']);
    expect(await getGlobalAuthTokenStorage().getAccessToken()).toBe('T1');
  });

  it.each([
    ["the server's reason", '{"error":"无权限"}', 403, '无权限'],
    ['the status of a page', '<html>', 502, '请求失败 (502)'],
  ])('tells %s', async (_rule, body, status, error) => {
    server.replyWith(() => new Response(body, {status}));
    expect(await exportOrganizationPointsDetails(7)).toEqual({success: false, error});
  });

  it('hands out an attachment with its status', async () => {
    server.replyWith(() => new Response('gone', {status: 404, headers: {'Content-Type': ''}}));
    const file = await downloadEmailAttachmentNew(3, 0, {disposition: 'attachment', x: null});
    expect(file).toMatchObject({status: 404, contentType: 'application/octet-stream', filename: undefined});
    expect(server.last?.path).toBe('/email/messages/3/attachment/0?disposition=attachment');
  });

  it.each([
    ["attachment; filename*=UTF-8''%E5%AE%A2%E6%88%B7.xlsx", '客户.xlsx'],
    ['attachment; filename="my file.xlsx"; size=3', 'my file.xlsx'],
    ["attachment; filename=a.xlsx; filename*=UTF-8''b.xlsx", 'a.xlsx'],
    ['attachment; filename="50%.pdf"', '50%.pdf'],
    ['attachment', undefined],
    [null, undefined],
  ])('takes its name from %s', (header, name) => {
    expect(fileNameOf(header)).toBe(name);
  });
});

it.each([
  [{expires_at: 1_767_600_000}, new Date('2026-01-05T08:00:00Z')],
  [{expires_at: undefined}, undefined],
  [{expires_at: 1_767_600_000, user_id: ''}, undefined],
  [{expires_at: 1_767_600_000, access_token: null}, undefined],
])('makes a session of %o', (fields, expiresAt) => {
  const session = {access_token: 'a', refresh_token: 'r', user_id: 'u1', ...fields};
  expect(convertSessionToAuthData(session as never)?.expiresAt).toEqual(expiresAt);
});

it.each([
  [undefined, 'X'],
  [{error: {description: '积分不足'}}, '积分不足'],
  [{error: ''}, ''],
  [{error: 7}, 'X'],
])('words the refusal %o', (reply, text) => {
  expect(formatOpsApiError(reply, 'X')).toBe(text);
});
