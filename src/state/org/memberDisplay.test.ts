import {
  formatJoinDate,
  formatNumber,
  getAccountStatusEditLabel,
  getJoinDate,
  getMemberDisplayName,
  getMemberInitial,
  getQuotaDisplayInfo,
  getRoleLabel,
  getSeatStatsDisplay,
  getStatusLabel,
} from './memberDisplay';

it.each([
  [{nickname: ' ', username: 'li'}, 'li', 'L'],
  [{email: ' a@b.c '}, 'a@b.c', 'A'],
  [{email: ''}, '未命名成员', '未'],
])('names %o', (member, name, initial) => {
  expect(getMemberDisplayName(member)).toBe(name);
  expect(getMemberInitial(member)).toBe(initial);
});

it.each([
  [{quota_enabled: true, quota_points: 0}, '--', '0%', false],
  [{quota_enabled: false, quota_points: 1000}, '--', '0%', false],
  [{quota_enabled: false, quota_points: null, month_used_points: 48230}, '48,230', '0%', false],
  [{quota_enabled: true, quota_points: 1000}, '0', '0%', false],
  [{quota_enabled: true, quota_points: 8, month_used_points: 1}, '1', '13%', false],
  [{quota_enabled: true, quota_points: 200, month_used_points: 179}, '179', '90%', true],
  [{quota_enabled: true, quota_points: 2000, month_used_points: 1789}, '1,789', '89%', false],
  [{quota_enabled: true, quota_points: 1000, month_used_points: 1500}, '1,500', '100%', true],
])('shows the use of %o', (quota, usedLabel, ratioLabel, isHighUsage) => {
  expect(getQuotaDisplayInfo(quota)).toMatchObject({usedLabel, ratioLabel, isHighUsage});
});

it.each([
  [12, undefined, '12', '--'],
  [undefined, 5, '0', '5'],
  [7, 5, '7', '0'],
])('counts the seats %s of %s', (used, limit, assigned, remaining) => {
  expect(getSeatStatsDisplay(used, limit)).toEqual({assigned, remaining});
});

it('words roles, states, numbers and dates', () => {
  expect(['super_admin', 'ADMIN', undefined].map(getRoleLabel)).toEqual(['管理员', '成员', '成员']);
  expect([getStatusLabel('active'), getAccountStatusEditLabel('active')]).toEqual(['已激活', '活跃']);
  expect(getStatusLabel('frozen')).toBe('frozen');
  expect([1234.5, 980, -0.4].map(formatNumber)).toEqual(['1,235', '980', '0']);
  expect(['', 'soon'].map(formatJoinDate)).toEqual(['--', '--']);
  const joinDates = (['active', 'pending'] as const).map(status =>
    getJoinDate({status, created_at: '2024-03-05T08:00:00'}),
  );
  expect(joinDates).toEqual(['2024-03-05', '--']);
});

it('reads a join time without a zone as the server means it', () => {
  const localDay = new Date('2024-03-05T20:00:00Z').getDate();
  expect(formatJoinDate('2024-03-05T20:00:00.123456')).toBe(`2024-03-0${localDay}`);
});
