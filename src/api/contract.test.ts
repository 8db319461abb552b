/** @jest-environment ./backend/nodeEnvironment.ts */
import {getUserInfo} from '@/core/request/apiCall';
import {downloadFile, uploadFile} from '@/core/request/objectStorage';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {startBackend, type Backend} from '../../backend/server';
import {convertSessionToAuthData, loginWithOtp, sendOtp} from './auth';
import * as credits from './credits';
import {getLatestDocumentationByKey} from './documentation';
import {listEmailAccounts, listEmailFolders} from './email';
import {createMessageFavorites, getGroups} from './favorites';
import {createInquirer, getInquirer, resolveInquirerIdByAli} from './inquirers';
import {getLatestNotification} from './notifications';
import {getPlatformAdminStatus} from './operations';
import * as organization from './organization';
import * as prospects from './prospects';
import {createMessageSharing, deleteSharingGroup, getSharingByHash, getSharingGroups} from './sharing';
import {updateUserInfo} from './userInfo';

let backend: Backend;
let userId: string;
let orgId: number;

beforeAll(async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  backend = await startBackend({controls: true, pace: 0});
  const request = globalThis.fetch;
  globalThis.fetch = ((address: string, options?: RequestInit) =>
    request(address.replace('https://www.quenmark.example', backend.url), options)) as typeof fetch;

  const contact = {type: 'phone', phone: '+8613800138000'} as const;
  await sendOtp(contact);
  const {authData} = await loginWithOtp({...contact, token: '123456'});
  const session = convertSessionToAuthData(authData);
  if (!session) throw new Error('The backend gave no session');
  await getGlobalAuthTokenStorage().setAllAuthData(session);
  userId = session.userId;
  const {data: user} = await getUserInfo(userId, session.accessToken);
  orgId = user?.org_id ?? 0;
});

afterAll(() => backend.stop());

it.each<[name: string, call: () => Promise<{success: boolean; error?: string}>]>([
  ['the points', () => credits.getPointsAccount(userId)],
  ['the ledger', () => credits.getPointsFlows(userId)],
  ['the points packages', () => credits.getRechargePackages('FIXED_PACKAGE')],
  ['the memberships', () => credits.getPurchasableVipInfo()],
  ['the invitation code', () => credits.getPersonalInvitationCode()],
  ['the notices', () => credits.getNotifyMessages()],
  [
    'an order',
    () => credits.createRechargePackagePay({package_code: 'FIXED_500', pay_type: 'wechat', count: 1}),
  ],
  ['the organisation', () => organization.getOrganization(orgId)],
  ['its members', () => organization.listOrganizationUsers(orgId)],
  ['its points', () => organization.getOrganizationPoints(orgId)],
  ['its analytics', () => organization.getOrganizationPointsAnalytics(orgId)],
  ['its ledger', () => organization.listOrganizationPointsDetails(orgId)],
  ['the export of its ledger', () => organization.exportOrganizationPointsDetails(orgId)],
  ['an invitation', () => organization.inviteOrganizationUser(orgId, {email: 'new@example.com'})],
  ['the tags', () => prospects.getProspectTags()],
  ['the favourite groups', () => getGroups()],
  ['the notice to all', () => getLatestNotification()],
  ['the share links', () => getSharingGroups()],
])('the backend serves %s', async (_name, call) => {
  const result = await call();
  expect(result.error).toBeUndefined();
  expect(result.success).toBe(true);
});

it('reads, marks, tags and exports companies', async () => {
  const {data: companies = []} = await prospects.fetchAllProspectCompanies();
  const {total} = await prospects.getProspectCompaniesPage({page: 1, page_size: 1});
  expect(companies).toHaveLength(total ?? -1);
  const id = companies[0]?.id ?? 0;
  const tag = await prospects.createProspectTag({name: '重点', sort_order: 1});
  const tagIds = [tag.data?.id ?? 0];
  const results = [
    await prospects.getProspectCompanyDetail(id),
    await prospects.markProspectCompanyAsRead(id),
    await prospects.replaceProspectCompanyTags(id, {company_tag_ids: tagIds}),
    await prospects.batchBindProspectCompanyTags({company_basic_ids: [id], company_tag_ids: tagIds}),
    await prospects.unlockProspectCompanyContacts(id),
    await prospects.exportProspectCompanies([id]),
    await prospects.deleteProspectTag(tagIds[0] ?? 0),
  ];
  expect(results.map(({success, error}) => error ?? success)).toEqual(results.map(() => true));
});

it('keeps and shares messages', async () => {
  const message = backend.controls?.state.messages.all()[0];
  const chosen = {name: '要点', message_ids: [message?.id ?? 0], chat_id: message?.chat_id ?? 0};
  expect(await createMessageFavorites(chosen)).toMatchObject({success: true});
  const {data: link} = await createMessageSharing(chosen);
  const shared = await getSharingByHash<{id: number}>(link?.group.meta.hash ?? '');
  expect(shared.data?.messages?.data?.map(({id}) => id)).toContain(message?.id);
  expect(await deleteSharingGroup(link?.group.id ?? 0)).toMatchObject({success: true});
});

it('creates and finds an inquirer', async () => {
  const ids = {ali_inquirer_id: 'a/b#c', owner_ali_id: 'seller-1'};
  expect(await resolveInquirerIdByAli(ids)).toBeNull();
  const created = await createInquirer({...ids, unread_count: 0, last_message_content: ''});
  expect(created).toMatchObject(ids);
  expect(await resolveInquirerIdByAli(ids)).toBe(created?.id);
  expect(await getInquirer(created?.id ?? 0)).toMatchObject(ids);
});

it('stores a picture and gives it back byte by byte', async () => {
  const bytes = new Uint8Array([0, 1, 254, 255]);
  const path = `users/${userId}/1_a.png`;
  const file = new Blob([bytes], {type: 'image/png'});
  expect(await uploadFile({bucket: 'avatars', path, file, options: {upsert: true}})).toMatchObject({
    success: true,
  });
  const {data} = await downloadFile('avatars', path);
  expect([...new Uint8Array(data ?? new ArrayBuffer(0))]).toEqual([...bytes]);
  expect(await updateUserInfo({user_id: userId, avatar: path})).toMatchObject({avatar: path});
});

it('reads mailboxes, legal texts and rights', async () => {
  const [account] = await listEmailAccounts();
  if (account) expect((await listEmailFolders(account.id)).length).toBeGreaterThan(0);
  expect((await getLatestDocumentationByKey('TERMS'))?.content).toBeTruthy();
  expect(await getPlatformAdminStatus()).toHaveProperty('can_view');
});
