import {
  createOrganization,
  deactivateOrganization,
  giftEnterprisePoints,
  giftPersonalPoints,
  type PointsGift,
} from '@/api/operations';
import type {ApiResult} from '@/core/request/types';
import {readEmail, readPhone} from '@/state/login/contact';
import {positiveNumber, readNumber} from '../parts/positiveNumber';

export const POINTS_TYPE_OPTIONS = [
  {value: 'permanent', label: '永久积分'},
  {value: 'expirable', label: '有期限积分'},
] as const;

export const GIFT_BIZ_TYPE_OPTIONS = [
  {value: 33, label: '活动赠送', hint: '营销活动、运营活动发放'},
  {value: 41, label: '积分充值', hint: '运营人工充值、对公到账补录'},
  {value: 36, label: '异常返还', hint: '系统异常、扣费纠错返还'},
  {value: 30, label: '会员积分', hint: '会员权益相关积分'},
] as const;

const FIRST_TEXTS = {
  name: '',
  email: '',
  phone: '',
  seatLimit: '',
  deactivatedId: '',
  confirmedId: '',
  targetUserId: '',
  enterpriseId: '',
  points: '',
  expireDays: '30',
  remark: '',
};

export type OpsTextName = keyof typeof FIRST_TEXTS;

/** All forms of the page, as they were typed. They outlast a change of tab. */
export type OpsForm = typeof FIRST_TEXTS & {
  contactKind: 'email' | 'phone';
  giftTarget: 'personal' | 'enterprise';
  pointsType: PointsGift['points_type'];
  bizType: number;
  isConfirming: boolean;
};

export const FIRST_FORM: OpsForm = {
  ...FIRST_TEXTS,
  contactKind: 'email',
  giftTarget: 'personal',
  pointsType: 'permanent',
  bizType: 33,
  isConfirming: false,
};

export interface Operation {
  /** Gives the request that the form makes, or what is wrong with the form. */
  prepare(form: OpsForm): (() => Promise<ApiResult>) | string;
  accepted: readonly number[];
  successText: string;
  failureText: string;
  /** What a success does to the form. */
  afterwards: Partial<OpsForm>;
}

export const INVALID_ID = '请填写有效的组织 ID';

export const formatOpsPhoneNumber = (text: string): string => `86${readPhone(text)}`;

/** As texts: whoever typed "042" has to type that again. */
export const isConfirmed = ({deactivatedId, confirmedId}: OpsForm): boolean =>
  deactivatedId.trim() !== '' && deactivatedId.trim() === confirmedId.trim();

function giftOf({points, pointsType, bizType, expireDays}: OpsForm): PointsGift | string {
  const amount = positiveNumber(points);
  if (!amount) return '请填写有效的积分数量';
  const gift = {points: amount, points_type: pointsType, gift_biz_type: bizType};
  if (pointsType === 'permanent') return gift;
  const days = positiveNumber(expireDays);
  return days ? {...gift, expire_days: days} : '请填写有效的有效期天数';
}

export const CREATION: Operation = {
  prepare({name, contactKind, email, phone, seatLimit}) {
    const byEmail = contactKind === 'email';
    if (!name.trim()) return '请填写组织名称';
    if (!(byEmail ? email : phone).trim()) return byEmail ? '请填写管理员邮箱' : '请填写管理员手机号';
    return () =>
      createOrganization({
        name: name.trim(),
        ...(byEmail ? {email: readEmail(email)} : {phone: formatOpsPhoneNumber(phone)}),
        ...(seatLimit.trim() && {seat_limit: readNumber(seatLimit)}),
      });
  },
  accepted: [200, 201],
  successText: '组织创建成功',
  failureText: '组织创建失败',
  afterwards: {name: '', email: '', phone: '', seatLimit: ''},
};

export const DEACTIVATION: Operation = {
  prepare(form) {
    const id = positiveNumber(form.deactivatedId);
    if (!id) return INVALID_ID;
    return isConfirmed(form) ? () => deactivateOrganization(id) : '请再次输入相同的组织 ID 以确认';
  },
  accepted: [200],
  successText: '组织注销成功',
  failureText: '组织注销失败',
  afterwards: {deactivatedId: '', confirmedId: '', isConfirming: false},
};

export const PERSONAL_GIFT: Operation = {
  prepare(form) {
    const target_user_id = form.targetUserId.trim();
    if (!target_user_id) return '请填写目标用户 ID';
    const gift = giftOf(form);
    return typeof gift === 'string' ? gift : () => giftPersonalPoints({target_user_id, ...gift});
  },
  accepted: [200],
  successText: '个人积分赠送成功',
  failureText: '个人积分赠送失败',
  afterwards: {targetUserId: '', points: ''},
};

export const ENTERPRISE_GIFT: Operation = {
  prepare(form) {
    const organization_id = positiveNumber(form.enterpriseId);
    if (!organization_id) return INVALID_ID;
    const gift = giftOf(form);
    const remark = form.remark.trim();
    if (typeof gift === 'string') return gift;
    return () => giftEnterprisePoints({organization_id, ...gift, ...(remark && {remark})});
  },
  accepted: [200],
  successText: '企业积分赠送成功',
  failureText: '企业积分赠送失败',
  afterwards: {enterpriseId: '', points: '', remark: ''},
};
