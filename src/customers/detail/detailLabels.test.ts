import {getCreatedLabel} from './chatRows';

it('tells when a chat began in the time of the phone, also where the server names no zone', () => {
  const began = new Date('2026-03-07T01:05:00Z');
  const day = `${began.getMonth() + 1}-${began.getDate()}`;
  const label = getCreatedLabel('2026-03-07T01:05:00');
  expect(label).toMatch(new RegExp(`^创建于 ${day} \\d\\d:05$`));
  expect(getCreatedLabel('2026-03-07T09:05:00+08:00')).toBe(label);
  expect([null, 'soon'].map(getCreatedLabel)).toEqual(['创建于 -', '创建于 -']);
});
