import type {ProspectTag} from '@/state/customers/types';
import {
  filterCompaniesByTagId,
  filterCompaniesByUserId,
  filterTagsByUserId,
  getTagPillAppearance,
  nextCustomSortOrder,
  sortTagsForDisplay,
} from './tagRules';

const tag = (name: string, sort_order?: number, more: Partial<ProspectTag> = {}): ProspectTag => ({
  id: 0,
  name,
  sort_order,
  ...more,
});
const names = (tags: ProspectTag[]) => tags.map(({name}) => name);

it('shows system tags first, each group by order and pinyin', () => {
  const color = '#fff';
  const tags = [
    tag('上海', 1),
    tag('A类', 1),
    tag('甲', undefined, {color}),
    tag('北京', 1),
    tag('零', 0),
    tag('乙', 2, {color}),
    tag('丙', undefined, {color: '  '}),
  ];
  expect(names(sortTagsForDisplay(tags))).toEqual(['乙', '甲', '零', '北京', '上海', 'A类', '丙']);
  expect(nextCustomSortOrder(tags)).toBe(2);
  expect(nextCustomSortOrder([tag('甲', 10, {color})])).toBe(1);
});

const unreadable = ['red', '#ABCD', '#12345', '##ABC', '12zz56', ' ', undefined];
const fallback = {backgroundColor: 'BG_3', color: 'TEXT_1'};
it.each([
  ['#ABC', {backgroundColor: 'rgba(170,187,204,0.1)', color: '#ABC'}],
  [' ff6b6b ', {backgroundColor: 'rgba(255,107,107,0.1)', color: '#ff6b6b'}],
  ['#FF6B6B80', {backgroundColor: 'rgba(255,107,107,0.1)', color: '#FF6B6B80'}],
])('draws a tag of the colour %p', (color, appearance) => {
  expect(getTagPillAppearance({color}, {BG_3: 'BG_3', TEXT_1: 'TEXT_1'})).toEqual(appearance);
});

it('draws a tag of an unreadable colour like one without', () => {
  for (const color of unreadable) {
    expect(getTagPillAppearance({color}, {BG_3: 'BG_3', TEXT_1: 'TEXT_1'})).toEqual(fallback);
  }
});

it('filters by tag and by owner', () => {
  const companies = [
    {id: 1, tags: [tag('零', 1, {id: 0})], user_id: 'u1'},
    {id: 2, tags: [tag('一', 1, {id: 1})], user_id: 'u2'},
    {id: 3},
  ];
  expect(filterCompaniesByTagId(companies, 0)).toEqual([companies[0]]);
  expect(filterCompaniesByTagId(companies, null)).toBe(companies);
  expect(filterCompaniesByUserId(companies, 'u2')).toEqual([companies[1]]);
  expect(filterCompaniesByUserId(companies, '')).toBe(companies);

  const tags = [
    tag('自己', 1, {user_id: 'u1'}),
    tag('别人', 1, {user_id: 'u2'}),
    tag('无主', 1, {user_id: ''}),
  ];
  expect(names(filterTagsByUserId(tags, 'u1'))).toEqual(['自己']);
  expect(names(filterTagsByUserId(tags, 'u1', true))).toEqual(['自己', '无主']);
});
