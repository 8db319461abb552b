import {aFlag, each, orElse, recordOf} from '@/core/readers';
import type {ApiResult} from '@/core/request/types';
import {member} from './results';
import {send} from './send';

/** What the signed-in user may do as an operator of the service. */
export interface PlatformAdminStatus {
  is_platform_admin: boolean;
  can_view: boolean;
  can_edit: boolean;
}

export type OrganizationCreateRequest = {name: string; seat_limit?: number} & (
  {email: string} | {phone: string}
);

export interface PointsGift {
  points: number;
  points_type: 'permanent' | 'expirable';
  gift_biz_type: number;
  /** Only with points that expire. */
  expire_days?: number;
}

export type EnterprisePointsGiftRequest = PointsGift & {organization_id: number; remark?: string};
export type PersonalPointsGiftRequest = PointsGift & {target_user_id: string};

const readRights = recordOf<PlatformAdminStatus>(
  each(orElse(aFlag, false), 'is_platform_admin', 'can_view', 'can_edit'),
);

/** The user's operator rights, and whether anybody answered. Whoever is refused has none. */
export async function readPlatformAdminStatus() {
  const {data, status, noAnswer} = await send<{data?: PlatformAdminStatus}>({path: '/platform/admin'});
  return {rights: (status === 200 && readRights(data?.data)) || null, noAnswer};
}

/** The user's operator rights, or null when they cannot be read. For code around the app. */
export const getPlatformAdminStatus = async (): Promise<PlatformAdminStatus | null> =>
  (await readPlatformAdminStatus()).rights;

export function createOrganization(body: OrganizationCreateRequest): Promise<ApiResult> {
  return send({method: 'POST', path: '/organization', body});
}

export function deactivateOrganization(orgId: number): Promise<ApiResult> {
  return send({method: 'POST', path: `/organization/${orgId}/deactivate`, isJson: true});
}

export function giftEnterprisePoints(body: EnterprisePointsGiftRequest): Promise<ApiResult> {
  return send({method: 'POST', path: '/points/enterprise-gift', body});
}

export function giftPersonalPoints(body: PersonalPointsGiftRequest): Promise<ApiResult> {
  return send({method: 'POST', path: '/points/campaign-activity-gift', body});
}

/** The reason in a refused call's reply, or the given text. */
export function formatOpsApiError(reply: unknown, fallback: string): string {
  const error = member(reply, 'error');
  if (typeof error === 'string') return error;
  const description = member(error, 'description');
  return typeof description === 'string' ? description : fallback;
}
