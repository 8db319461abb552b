import {isPresent} from '@/core/readers';
import {fetchSpreadsheet} from './download';
import {
  readAccount,
  readAnalytics,
  readLedgerPage,
  readMemberDetail,
  readMemberPage,
  type MemberQuota,
  type OrganizationMemberDetail,
  type OrganizationMemberPage,
  type OrganizationMemberStatus,
  type OrganizationRecord,
  type OrganizationRole,
  type OrgLedgerPage,
  type OrgPointsAccount,
  type OrgPointsAnalytics,
} from './organizationRecords';
import {checkedResult, member, wholeBody, type ClientResult, type DownloadedFile} from './results';
import {send} from './send';

export interface ListUsersQuery {
  page?: number | null;
  page_size?: number | null;
  keyword?: string;
  user_role?: OrganizationRole | '';
  status?: OrganizationMemberStatus | '';
}

export interface ExportPointsDetailsQuery {
  user_id?: string;
  biz_type?: number | string | null;
}

export interface PointsDetailsQuery extends ExportPointsDetailsQuery {
  page?: number | null;
  page_size?: number | null;
}

type Query = Record<string, string | number>;

const hasNumber = (name: string) => (body: unknown) => typeof member(body, name) === 'number';
const isQuota = (body: unknown) => typeof member(body, 'quota_enabled') === 'boolean';
const isTransfer = (body: unknown) => typeof member(body, 'new_super_admin_user_id') === 'string';
const isAnalytics = (body: unknown) =>
  Boolean(member(body, 'balance')) && Array.isArray(member(member(body, 'trend'), 'months'));
const hasItems = (body: unknown) => Array.isArray(member(body, 'items'));

const refused = (error: string) => Promise.resolve({success: false, error});

type AccountAddress = {email: string} | {phone: string} | {error: string};

/** The one way by which a person is invited, or what is wrong with the choice. */
export function normalizeEmailPhone(email?: string, phone?: string): AccountAddress {
  const address = email?.trim();
  const number = phone?.trim();
  if (address && number) return {error: 'Only one of email or phone is allowed'};
  if (address) return {email: address};
  if (number) return {phone: number};
  return {error: 'Missing required field: email or phone'};
}

const paging = (query: {page?: number | null; page_size?: number | null}): Query => ({
  page: query.page ?? 1,
  page_size: query.page_size ?? 20,
});

export function buildListUsersParams(query: ListUsersQuery = {}): Query {
  const keyword = query.keyword?.trim();
  return {
    ...paging(query),
    ...(keyword && {keyword}),
    ...(query.user_role && {user_role: query.user_role}),
    ...(query.status && {status: query.status}),
  };
}

export function buildExportPointsDetailsParams(query: ExportPointsDetailsQuery = {}): Query {
  const userId = query.user_id?.trim();
  return {
    ...(userId && {user_id: userId}),
    // 0 is a kind of entry like any other.
    ...(isPresent(query.biz_type) && {biz_type: query.biz_type}),
  };
}

export function buildPointsDetailsParams(query: PointsDetailsQuery = {}): Query {
  return {...paging(query), ...buildExportPointsDetailsParams(query)};
}

export function getOrganization(orgId: number, token?: string): Promise<ClientResult<OrganizationRecord>> {
  return checkedResult(
    {name: 'getOrganization', expected: [200], isValid: hasNumber('id'), read: wholeBody},
    () => send<OrganizationRecord>({path: `/organization/${orgId}`, token}),
  );
}

export function inviteOrganizationUser(
  orgId: number,
  invitation: {email?: string; phone?: string; user_role?: OrganizationRole},
  token?: string,
): Promise<ClientResult<OrganizationRecord>> {
  const address = normalizeEmailPhone(invitation.email, invitation.phone);
  if ('error' in address) return refused(address.error);
  const body = {...address, ...(invitation.user_role && {user_role: invitation.user_role})};
  return checkedResult(
    {name: 'inviteOrganizationUser', expected: [200, 201], isValid: hasNumber('id'), read: wholeBody},
    () => send<OrganizationRecord>({method: 'POST', path: `/organization/${orgId}/user`, body, token}),
  );
}

export type InvitationAnswer = 'accept' | 'reject';

export function respondOrganizationInvitation(
  orgId: number,
  answer: {action: InvitationAnswer},
  token?: string,
): Promise<ClientResult<OrganizationRecord>> {
  const {action} = answer;
  if (action !== 'accept' && action !== 'reject') return refused('Invalid action');
  const path = `/organization/${orgId}/user/invitation`;
  return checkedResult(
    {name: 'respondOrganizationInvitation', expected: [200], isValid: hasNumber('id'), read: wholeBody},
    () => send<OrganizationRecord>({method: 'POST', path, body: {action}, token}),
  );
}

export function listOrganizationUsers(
  orgId: number,
  query?: ListUsersQuery,
  token?: string,
): Promise<ClientResult<OrganizationMemberPage>> {
  const path = `/organization/${orgId}/users`;
  return checkedResult(
    {name: 'listOrganizationUsers', expected: [200], isValid: hasItems, read: readMemberPage},
    () => send<OrganizationMemberPage>({path, query: buildListUsersParams(query), token}),
  );
}

const MISSING_USER = 'Missing required field: userId';

export function getOrganizationUser(
  orgId: number,
  userId: string,
  token?: string,
): Promise<ClientResult<OrganizationMemberDetail>> {
  if (!userId.trim()) return refused(MISSING_USER);
  const isValid = hasNumber('organization_user_id');
  return checkedResult({name: 'getOrganizationUser', expected: [200], isValid, read: readMemberDetail}, () =>
    send<OrganizationMemberDetail>({path: `/organization/${orgId}/user/${userId}`, token}),
  );
}

/** Hands the organisation over to another member. */
export function transferSuperAdmin(
  orgId: number,
  transfer: {new_super_admin_user_id: string},
  token?: string,
): Promise<ClientResult<{new_super_admin_user_id: string}>> {
  const body = {new_super_admin_user_id: transfer.new_super_admin_user_id.trim()};
  if (!body.new_super_admin_user_id) {
    return refused('Missing required field: new_super_admin_user_id');
  }
  const path = `/organization/${orgId}/transfer-super-admin`;
  return checkedResult(
    {name: 'transferSuperAdmin', expected: [200], isValid: isTransfer, read: wholeBody},
    () => send<typeof body>({method: 'POST', path, body, token}),
  );
}

export function removeOrganizationUser(
  orgId: number,
  userId: string,
  token?: string,
): Promise<ClientResult<OrganizationRecord>> {
  if (!userId.trim()) return refused(MISSING_USER);
  const path = `/organization/${orgId}/user/${userId}`;
  return checkedResult(
    {name: 'removeOrganizationUser', expected: [200], isValid: hasNumber('id'), read: wholeBody},
    () => send<OrganizationRecord>({method: 'DELETE', path, token}),
  );
}

export function updateOrganizationUserQuota(
  orgId: number,
  userId: string,
  quota: {quota_enabled: boolean; quota_points?: number | null},
  token?: string,
): Promise<ClientResult<MemberQuota>> {
  if (!userId.trim()) return refused(MISSING_USER);
  if (quota.quota_enabled && !((quota.quota_points ?? 0) > 0)) {
    return refused('quota_points must be greater than 0 when quota_enabled is true');
  }
  const path = `/organization/${orgId}/user/${userId}/quota`;
  const body = {quota_enabled: quota.quota_enabled, quota_points: quota.quota_points ?? null};
  return checkedResult(
    {name: 'updateOrganizationUserQuota', expected: [200], isValid: isQuota, read: wholeBody},
    () => send<MemberQuota>({method: 'PATCH', path, body, token}),
  );
}

export function getOrganizationPoints(
  orgId: number,
  token?: string,
): Promise<ClientResult<OrgPointsAccount>> {
  const isValid = hasNumber('account_id');
  return checkedResult({name: 'getOrganizationPoints', expected: [200], isValid, read: readAccount}, () =>
    send<OrgPointsAccount>({path: `/organization/${orgId}/points`, token}),
  );
}

export function getOrganizationPointsAnalytics(
  orgId: number,
  token?: string,
): Promise<ClientResult<OrgPointsAnalytics>> {
  return checkedResult(
    {name: 'getOrganizationPointsAnalytics', expected: [200], isValid: isAnalytics, read: readAnalytics},
    () => send<OrgPointsAnalytics>({path: `/organization/${orgId}/points/analytics`, token}),
  );
}

export function listOrganizationPointsDetails(
  orgId: number,
  query?: PointsDetailsQuery,
  token?: string,
): Promise<ClientResult<OrgLedgerPage>> {
  const path = `/organization/${orgId}/points/details`;
  return checkedResult(
    {name: 'listOrganizationPointsDetails', expected: [200], isValid: hasItems, read: readLedgerPage},
    () => send<OrgLedgerPage>({path, query: buildPointsDetailsParams(query), token}),
  );
}

/** The organisation's ledger as a spreadsheet. */
export async function exportOrganizationPointsDetails(
  orgId: number,
  query?: ExportPointsDetailsQuery,
  token?: string,
): Promise<ClientResult<DownloadedFile>> {
  const search = new URLSearchParams();
  for (const [key, value] of Object.entries(buildExportPointsDetailsParams(query))) {
    search.append(key, String(value));
  }
  const path = `/organization/${orgId}/points/details/export`;
  return fetchSpreadsheet('exportOrganizationPointsDetails', path, search, token);
}
