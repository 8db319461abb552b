import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {bookPoints} from './points.ts';

const GIFT = {title: '新用户注册奖励', points: 500};

/** Opens an account, with what each new one is given for its trial. */
export function registerUser(state: State, known: Partial<User>): User {
  const user = state.users.insert({...known, available_points: 0});
  bookPoints(state, user, GIFT.title, [GIFT], {biz_type: 33, expire_at: user.member_expire_at});
  return user;
}
