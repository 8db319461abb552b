import {playInPast} from '../answer/playInPast.ts';
import type {Membership, User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {daysAgo, HOUR, serverTime} from '../data/time.ts';

type Colleague = [nickname: string, name: string, more: Partial<Membership>];

const COLLEAGUES: Colleague[] = [
  ['周予安', 'zhou.yuan', {user_role: 'admin'}],
  ['陈思齐', 'chen.siqi', {quota_enabled: true, quota_points: 1500}],
  ['何立夏', 'he.lixia', {quota_enabled: true, quota_points: 800}],
  ['吴明朗', 'wu.minglang', {}],
  ['许嘉禾', 'xu.jiahe', {quota_enabled: true, quota_points: 500}],
  ['郑一帆', 'zheng.yifan', {status: 'pending'}],
  ['唐若溪', 'tang.ruoxi', {status: 'inactive'}],
];

const QUESTIONS = ['帮我找越南的球阀采购商', '分析一下印度闸阀市场', '帮我找巴西的止回阀进口商'];

/** The seller's company with its members; two of them have chats that an administrator sees. */
export function seedOrganization(state: State, leader: User): User[] {
  const organization = state.organizations.insert({name: '温州恒源阀门有限公司', seat_limit: 10});
  const join = (user: User, more: Partial<Membership>, days: number) =>
    state.memberships.insert({
      org_id: organization.id,
      user_id: user.user_id,
      created_at: daysAgo(days),
      ...more,
    });
  join(leader, {user_role: 'super_admin'}, 180);
  const colleagues = COLLEAGUES.map(([nickname, username, more], at) => {
    const user = state.users.insert({
      user_id: `5b2e7a10-3c4d-4e5f-8a6b-0000000000${10 + at}`,
      nickname,
      username,
      email: `${username}@hengyuan-valve.example`,
      phone: `861380013${8001 + at}`,
      first_accessed: true,
      created_at: daysAgo(170 - at * 9),
      available_points: 0,
    });
    join(user, more, 165 - at * 9);
    return user;
  });
  colleagues.slice(0, 2).forEach((user, at) => {
    QUESTIONS.slice(at, at + 2).forEach((question, order) => {
      const start = Date.now() - (30 + at * 40 + order * 55) * HOUR;
      const chat = state.chats.insert({user_id: user.user_id, created_at: serverTime(start)});
      playInPast(state, user, chat, {question, at: start});
    });
  });
  return colleagues;
}
