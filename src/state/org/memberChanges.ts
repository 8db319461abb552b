import {
  getOrganizationUser,
  inviteOrganizationUser,
  removeOrganizationUser,
  transferSuperAdmin,
  updateOrganizationUserQuota,
} from '@/api/organization';
import type {
  MemberQuota,
  OrganizationMember,
  OrganizationMemberDetail,
  OrganizationRecord,
  OrganizationRole,
} from '@/api/organizationRecords';
import type {ClientResult} from '@/api/results';
import {settled} from '@/api/settled';
import {hasContact} from '@/state/login/contact';

/* What an administrator changes about the members. None of it may be called failed when only its answer was lost. */

export type Invitation = {email?: string; phone?: string; user_role?: OrganizationRole};
export type QuotaRequest = {quota_enabled: boolean; quota_points?: number | null};
export type Transfer = {new_super_admin_user_id: string};

const lookAt =
  <Data>(orgId: number, userId: string, judge: (member: ClientResult<OrganizationMemberDetail>) => Data) =>
  async () => {
    const member = await getOrganizationUser(orgId, userId);
    return member.noAnswer ? undefined : judge(member);
  };

export const inviteMember = (
  orgId: number,
  invitation: Invitation,
  findMember: (isWanted: (member: OrganizationMember) => boolean) => Promise<object | false | undefined>,
): Promise<ClientResult<OrganizationRecord>> =>
  settled(inviteOrganizationUser(orgId, invitation), async () => {
    const invited = await findMember(member => member.status === 'pending' && hasContact(member, invitation));
    return invited && {id: orgId};
  });

export async function removeMember(orgId: number, userId: string): Promise<ClientResult<OrganizationRecord>> {
  const result = await settled(
    removeOrganizationUser(orgId, userId),
    lookAt(orgId, userId, ({data, isMissing}) =>
      isMissing || data?.status === 'inactive' ? {id: orgId} : false,
    ),
  );
  // Removed before: what the administrator wants is so.
  return result.isMissing ? {success: true, data: {id: orgId}} : result;
}

export const limitMember = (
  orgId: number,
  userId: string,
  request: QuotaRequest,
): Promise<ClientResult<MemberQuota>> =>
  settled(
    updateOrganizationUserQuota(orgId, userId, request),
    lookAt(orgId, userId, ({data}) => {
      const {quota_enabled, quota_points = null} = request;
      const isSet = data?.quota.quota_enabled === quota_enabled && data.quota.quota_points === quota_points;
      return isSet && data.quota;
    }),
  );

export const handOver = (orgId: number, transfer: Transfer): Promise<ClientResult<Transfer>> =>
  settled(
    transferSuperAdmin(orgId, transfer),
    // Whoever has handed over the lead may no longer ask.
    lookAt(orgId, transfer.new_super_admin_user_id, ({success, data}) =>
      !success || data?.user_role === 'super_admin' ? transfer : false,
    ),
  );
