import type {Answers} from '../answer/answers.ts';
import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {DAY, daysAgo, serverTime} from '../data/time.ts';
import {seedChats} from './chats.ts';
import {seedCommon} from './common.ts';
import {seedInquirers} from './inquirers.ts';
import {seedGains, seedLedger} from './ledger.ts';
import {seedMail} from './mail.ts';
import {seedNewcomer} from './newcomer.ts';
import {seedOrganization} from './organization.ts';
import {seedStaff} from './staff.ts';
import {seedTags} from './tags.ts';

export const DEMO_USER_ID = '8d1f6c1e-5a0b-4b57-9a61-2f7f0c2e9b10';
const BALANCE = 4860;

/** The seller with nothing in the account yet: signed up, past the tour. */
export function seedEmpty(state: State): User {
  seedCommon(state);
  return state.users.insert({
    user_id: DEMO_USER_ID,
    nickname: '林晓舟',
    username: 'lin.xiaozhou',
    phone: '8613800138000',
    email: 'lin.xiaozhou@hengyuan-valve.example',
    first_accessed: true,
    created_at: daysAgo(200),
    available_points: BALANCE,
    member_type: 5,
    member_expire_at: serverTime(Date.now() + 12 * DAY),
    invitation_code: 'HYVALV',
  });
}

/** A seller of industrial valves after half a year of daily work with the app. */
export function seedDemo(state: State, answers: Answers): void {
  const user = seedEmpty(state);
  seedChats(state, answers, user);
  seedTags(state, user);
  seedInquirers(state, user);
  seedMail(state, user);
  seedGains(state, user);
  seedLedger(state, user, 170, 3);
  for (const colleague of seedOrganization(state, user).slice(0, 5)) seedLedger(state, colleague, 120, 1);
  seedAccount(state, user);
  seedCollections(state, user);
  seedStaff(state);
  seedNewcomer(state);
  user.available_points = BALANCE;
}

function seedAccount(state: State, user: User): void {
  user.package_discount_expire_at = serverTime(Date.now() + 6 * DAY);
  user.wechat_subscription = {
    id: 1,
    status: 'SIGNED',
    member_package_id: state.memberPackages.find(row => row.member_key === 'standard_monthly')?.id ?? 0,
    next_deduct_at: user.member_expire_at,
    signed_at: daysAgo(168),
    created_at: daysAgo(168),
    contract_code: 'WX202607110083',
  };
  state.notices.insert({
    title: '报告可以导出为 Word 了',
    content: '打开任意报告，点右上角的导出，就能保存为 PDF 或 Word。',
    read_by: new Set([user.user_id]),
  });
}

/** A few favourites and shares from the chats with reports. */
function seedCollections(state: State, user: User): void {
  const {user_id} = user;
  const reports = state.files.filter(file => file.user_id === user_id && file.key !== '');
  for (const file of reports.slice(0, 3)) state.favoriteFiles.insert({user_id, file_id: file.id});
  reports.slice(-4).forEach((file, at) => {
    const group = {
      user_id,
      chat_id: file.chat_id,
      name: file.chat_name ?? '对话',
      created_at: daysAgo(at + 1),
      message_ids: state.messages.group(file.chat_id).map(message => message.id),
    };
    state.favoriteGroups.insert(group);
    if (at % 2 === 0) state.sharings.insert(group);
  });
}
