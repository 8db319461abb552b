import {getCompanyTypeLabel, getCountryLabel, getPriorityGrade} from './companyLabels';

it.each([
  [' P1', '精准匹配'],
  ['p2 ', '中等匹配'],
  ['p3', '潜在匹配'],
  ['high', '潜在匹配'],
  [' ', undefined],
  [null, undefined],
])('calls the grade %j %s', (priority, label) => {
  expect(getPriorityGrade(priority)?.label).toBe(label);
});

it.each([
  ['DE ', {name: '德国', flagImage: expect.any(String)}],
  ['ZA', {name: '南非', flagEmoji: '🇿🇦'}],
  ['zz', {name: 'zz', flagEmoji: '🇿🇿'}],
  ['u1', {name: 'u1'}],
  ['USA', {name: 'usa'}],
  [' ', {name: '-'}],
  [undefined, {name: '-'}],
])('names the country %j', (code, label) => {
  expect(getCountryLabel(code)).toEqual(label);
});

it.each([
  ['Importer/Exporter', '进口商'],
  ['EXPORTER', '出口商'],
  [' Distributor ', 'Distributor'],
  [' ', ''],
])('calls the type %j %s', (type, label) => {
  expect(getCompanyTypeLabel(type)).toBe(label);
});
