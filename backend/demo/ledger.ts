import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {DAY, serverTime} from '../data/time.ts';
import {Random} from '../market/random.ts';

const USES: [title: string, low: number, high: number, biz_type: number][] = [
  ['AI 对话', 1, 4, 1],
  ['AI 对话', 1, 4, 1],
  ['邮件撰写', 5, 5, 1],
  ['潜客挖掘', 20, 20, 2],
  ['背调报告', 60, 60, 3],
  ['解锁关键联系人邮箱', 10, 50, 4],
];

/** Months of daily use and monthly gains beside what the chats have booked already. */
export function seedLedger(state: State, user: User, days: number, perDay: number): void {
  const random = new Random(user.user_id);
  const chats = state.chats.group(user.user_id);
  for (let day = days; day > 0; day--) {
    const noon = Date.now() - day * DAY;
    for (let count = random.between(0, perDay); count > 0; count--) {
      const [title, low, high, biz_type] = random.pick(USES);
      const chat = chats.length > 0 ? random.pick(chats) : undefined;
      const points = -random.between(low, high);
      state.ledger.insert({
        user_id: user.user_id,
        title,
        total_points: points,
        points_details: [{title, points}],
        created_at: serverTime(noon + random.between(-300, 300) * 60_000),
        biz_type,
        chat_id: chat?.id ?? null,
        chat_name: chat?.name ?? '',
      });
    }
  }
}

/** What came in: the membership's monthly points, bought ones and rewards. */
export function seedGains(state: State, user: User): void {
  const gains: [daysAgo: number, title: string, points: number, biz_type: number, lasts?: number][] = [
    [198, '新用户注册奖励', 300, 33],
    [168, '标准版会员每月赠送', 4000, 30, 30],
    [138, '标准版会员每月赠送', 4000, 30, 30],
    [120, '购买小鱼干', 1200, 41],
    [108, '标准版会员每月赠送', 4000, 30, 30],
    [95, '邀请好友奖励', 200, 33],
    [78, '标准版会员每月赠送', 4000, 30, 30],
    [61, '任务失败返还', 60, 36],
    [48, '标准版会员每月赠送', 4000, 30, 30],
    [26, '购买小鱼干', 4000, 41],
    [18, '标准版会员每月赠送', 4000, 30, 30],
    [6, '邀请好友奖励', 200, 33],
  ];
  for (const [days, title, points, biz_type, lasts] of gains) {
    const at = Date.now() - days * DAY;
    state.ledger.insert({
      user_id: user.user_id,
      title,
      total_points: points,
      points_details: [{title, points}],
      created_at: serverTime(at),
      biz_type,
      ...(lasts && {expire_at: serverTime(at + lasts * DAY)}),
    });
  }
}
