import {isPresent} from '@/core/readers';
import {withQuery} from '@/core/request/query';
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
import {checkedResult, member, type ClientResult, type DownloadedFile} from './results';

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
    'getOrganization',
    {path: `/organization/${orgId}`, token},
    {isValid: hasNumber('id')},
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
    'inviteOrganizationUser',
    {method: 'POST', path: `/organization/${orgId}/user`, body, token},
    {expected: [200, 201], isValid: hasNumber('id')},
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
  return checkedResult(
    'respondOrganizationInvitation',
    {method: 'POST', path: `/organization/${orgId}/user/invitation`, body: {action}, token},
    {isValid: hasNumber('id')},
  );
}

export function listOrganizationUsers(
  orgId: number,
  query?: ListUsersQuery,
  token?: string,
): Promise<ClientResult<OrganizationMemberPage>> {
  return checkedResult(
    'listOrganizationUsers',
    {path: `/organization/${orgId}/users`, query: buildListUsersParams(query), token},
    {isValid: hasItems, read: readMemberPage},
  );
}

const MISSING_USER = 'Missing required field: userId';

export function getOrganizationUser(
  orgId: number,
  userId: string,
  token?: string,
): Promise<ClientResult<OrganizationMemberDetail>> {
  if (!userId.trim()) return refused(MISSING_USER);
  return checkedResult(
    'getOrganizationUser',
    {path: `/organization/${orgId}/user/${userId}`, token},
    {isValid: hasNumber('organization_user_id'), read: readMemberDetail},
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
  return checkedResult(
    'transferSuperAdmin',
    {method: 'POST', path: `/organization/${orgId}/transfer-super-admin`, body, token},
    {isValid: isTransfer},
  );
}

export function removeOrganizationUser(
  orgId: number,
  userId: string,
  token?: string,
): Promise<ClientResult<OrganizationRecord>> {
  if (!userId.trim()) return refused(MISSING_USER);
  return checkedResult(
    'removeOrganizationUser',
    {method: 'DELETE', path: `/organization/${orgId}/user/${userId}`, token},
    {isValid: hasNumber('id')},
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
    'updateOrganizationUserQuota',
    {method: 'PATCH', path, body, token},
    {isValid: isQuota},
  );
}

export function getOrganizationPoints(
  orgId: number,
  token?: string,
): Promise<ClientResult<OrgPointsAccount>> {
  return checkedResult(
    'getOrganizationPoints',
    {path: `/organization/${orgId}/points`, token},
    {isValid: hasNumber('account_id'), read: readAccount},
  );
}

export function getOrganizationPointsAnalytics(
  orgId: number,
  token?: string,
): Promise<ClientResult<OrgPointsAnalytics>> {
  return checkedResult(
    'getOrganizationPointsAnalytics',
    {path: `/organization/${orgId}/points/analytics`, token},
    {isValid: isAnalytics, read: readAnalytics},
  );
}

export function listOrganizationPointsDetails(
  orgId: number,
  query?: PointsDetailsQuery,
  token?: string,
): Promise<ClientResult<OrgLedgerPage>> {
  return checkedResult(
    'listOrganizationPointsDetails',
    {path: `/organization/${orgId}/points/details`, query: buildPointsDetailsParams(query), token},
    {isValid: hasItems, read: readLedgerPage},
  );
}

/** The organisation's ledger as a spreadsheet. */
export async function exportOrganizationPointsDetails(
  orgId: number,
  query?: ExportPointsDetailsQuery,
  token?: string,
): Promise<ClientResult<DownloadedFile>> {
  const path = `/organization/${orgId}/points/details/export`;
  const address = withQuery(path, buildExportPointsDetailsParams(query));
  return fetchSpreadsheet('exportOrganizationPointsDetails', address, token);
}
