import {
  aFlag,
  aNumber,
  asItCame,
  aText,
  aTextOrNumber,
  each,
  listOf,
  needed,
  orElse,
  recordOf,
} from '@/core/readers';
import type {
  MemberPackage,
  MembershipAccount,
  NotifyMessage,
  PaymentOrder,
  PersonalInvitationCode,
  PointsAccount,
  PointsFlow,
  PointsPackage,
  WechatSubscription,
} from './credits';

const text = orElse(aText, '');
const count = orElse(aNumber, 0);
const flag = orElse(aFlag, false);
const points = orElse(aTextOrNumber, 0);

const readMembership = recordOf<MembershipAccount>({
  member_type: count,
  member_expired: flag,
  member_expire_at: text,
  package_discount_expire_at: aText,
});

const readSubscription = recordOf<WechatSubscription>({
  ...each(count, 'id', 'member_package_id'),
  ...each(text, 'next_deduct_at', 'created_at', 'contract_code'),
  status: asItCame,
  signed_at: aText,
});

export const readPointsAccount = recordOf<PointsAccount>({
  account: orElse(readMembership, {member_type: 0, member_expired: false, member_expire_at: ''}),
  wechat_subscription: orElse(readSubscription, null),
  // The store makes numbers of these, and tells an absent limit from one of null.
  ...each(asItCame, 'available_points', 'month_used_points', 'quota'),
});

const readFlow = recordOf<PointsFlow>({
  id: aTextOrNumber,
  ...each(text, 'flow_no', 'title', 'created_at'),
  total_points: points,
  expire_at: aText,
  points_details: value =>
    listOf(recordOf<PointsFlow['points_details'][0]>({title: text, points}))(value) ?? [],
});

/** An entry that is no record keeps its place as a blank one: a page that came short would end the ledger. */
export const readPointsFlow = (value: unknown) => readFlow(value) ?? readFlow({});

export const readPointsPackage = recordOf<PointsPackage>({
  package_code: needed(aText),
  ...each(needed(aNumber), 'package_price', 'package_points'),
});

export const readMemberPackage = recordOf<MemberPackage>({
  member_key: needed(aText),
  // A price that is missing must not read as free.
  ...each(aText, 'title', 'description'),
  ...each(aNumber, 'id', 'member_type', 'member_points'),
  ...each(aNumber, 'member_price', 'member_original_price', 'first_month_price'),
});

export const readInvitationCode = recordOf<PersonalInvitationCode>({
  code: text,
  is_bound_invitation_code: flag,
});

export const readNotifyMessage = recordOf<NotifyMessage>({
  id: needed(aNumber),
  type: asItCame,
  created_at: text,
});

const QR_CODE_HOLDS_BYTES = 2331;

const filledText = (value: unknown) => aText(value) || undefined;

function codeText(value: unknown) {
  const text = filledText(value);
  return new TextEncoder().encode(text).length <= QR_CODE_HOLDS_BYTES ? text : undefined;
}

/** An order without a code that can be drawn cannot be paid, one without its number never be followed. */
export const readPaymentOrder = recordOf<PaymentOrder>({
  payBody: needed(codeText),
  bizOrderNo: needed(filledText),
});
