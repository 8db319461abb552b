import type {State, User} from '../state.ts';
import {DAY, serverTime} from '../time.ts';

export const DEMO_USER_ID = '8d1f6c1e-5a0b-4b57-9a61-2f7f0c2e9b10';

/** The seller with nothing in the account yet: signed up, past the tour. */
export function seedEmpty(state: State): User {
  return state.users.insert({
    user_id: DEMO_USER_ID,
    nickname: '林晓舟',
    username: 'lin.xiaozhou',
    phone: '8613800138000',
    email: 'lin.xiaozhou@hengyuan-valve.example',
    first_accessed: true,
    created_at: serverTime(Date.now() - 200 * DAY),
    available_points: 4860,
    member_type: 5,
    member_expire_at: serverTime(Date.now() + 143 * DAY),
  });
}
