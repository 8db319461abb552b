import type {MemberPackage} from '@/api/credits';
import {bannerLabels} from '@/state/credits/discount';
import {formatPrice} from '@/state/credits/points';
import {parseDescriptionLines, parseDescriptionSections} from './description';

const priced = (list: number, first: number, regular = list) =>
  ({member_original_price: list, member_price: regular, first_month_price: first}) as MemberPackage;

it.each([
  [29.95, 1, '29.95'],
  [38, 1, '38.0'],
  [1.005, 2, '1.01'],
  [7 * 9.9, 2, '69.30'],
  [9.9, 0, '9.9'],
  [undefined, 1, ''],
])('writes %s with %d decimals as "%s"', (price, decimals, text) => {
  expect(formatPrice(price, decimals)).toBe(text);
});

it('reads benefits into sections, and drops marks without a title or a text', () => {
  const text = '> 孤立\n 获客 \n>> 甲\n\n> 适合团队\n>>\n>>>乙\n背调';
  expect(parseDescriptionSections(parseDescriptionLines(text))).toEqual([
    {title: '获客', subtitles: ['适合团队'], descriptions: ['甲', '>乙']},
    {title: '背调', subtitles: [], descriptions: []},
  ]);
});

it.each([
  [priced(299, 99), priced(99, 19.9), '减 ¥200', '2.1折'],
  [priced(100, 20.5), priced(100, 56), '减 ¥80', '5.7折'],
  [priced(299, 298.9), priced(199, 39), undefined, '2折'],
  [priced(299, 299), priced(99, 99), undefined, undefined],
  [undefined, undefined, undefined, undefined],
])('advertises offer %#', (premium, basic, reduceLabel, zheLabel) => {
  expect(bannerLabels(premium, basic)).toEqual({reduceLabel, zheLabel});
});
