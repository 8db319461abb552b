import type {State} from '../data/state.ts';
import {DAY, daysAgo, serverTime} from '../data/time.ts';
import {bookPoints} from '../rules/points.ts';

export const NEWCOMER_PHONE = '13500135000';

/** A seller without an organisation, two days into her trial: she is offered a discount and has rewards waiting. */
export function seedNewcomer(state: State): void {
  const user = state.users.insert({
    nickname: '陈雨桐',
    phone: `86${NEWCOMER_PHONE}`,
    first_accessed: true,
    created_at: daysAgo(2),
    available_points: 0,
    member_expire_at: serverTime(Date.now() + 5 * DAY),
    package_discount_expire_at: serverTime(Date.now() + DAY),
    invitation_code: 'AB12CD',
  });
  const gains = [
    ['新用户注册奖励', 500, 2, undefined],
    ['邀请好友奖励', 100, 1, 'inviter'],
    ['每日赠送', 50, 0, 'free'],
  ] as const;
  for (const [title, points, days, type] of gains) {
    const created_at = daysAgo(days);
    bookPoints(state, user, title, [{title, points}], {biz_type: 33, created_at});
    if (type) state.notifyMessages.insert({user_id: user.user_id, type, created_at});
  }
}
