import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {Random} from '../market/random.ts';

const SYSTEM_TAGS: [name: string, color: string][] = [
  ['高意向', '#ff6b6b'],
  ['已联系', '#4dabf7'],
  ['已报价', '#ffa94d'],
  ['已成交', '#51cf66'],
  ['暂不跟进', '#adb5bd'],
];
const OWN_TAGS = ['广交会认识', '需要样品', '老客户推荐', '等业主名录'];

export function seedSystemTags(state: State): void {
  SYSTEM_TAGS.forEach(([name, color], sort_order) => state.tags.insert({name, color, sort_order}));
}

/** Marks companies as a seller would have: some tagged, most of the older ones read. */
export function seedTags(state: State, user: User): void {
  const own = OWN_TAGS.map((name, at) =>
    state.tags.insert({name, user_id: user.user_id, sort_order: SYSTEM_TAGS.length + at}),
  );
  const system = state.tags.filter(tag => tag.color !== '');
  const random = new Random('tags');
  const companies = state.companies.group(user.user_id);
  companies.forEach((company, at) => {
    company.is_read = at < companies.length - 25 && random.chance(0.8);
    if (random.chance(0.35)) company.tags.push(random.pick(system));
    if (random.chance(0.15)) company.tags.push(random.pick(own));
  });
}
