import type {UserInfo} from '@/core/request/types';
import {compareVersions} from './appVersions';
import {getAvatarBackgroundColor} from './avatar';
import {getFileIcon} from './files/fileIcon';
import {getPreBuildPrompt} from './prompts';
import {isOrgAdminUser} from './roles';

it.each([
  ['1.5.24', '1.4.23.2', 1],
  ['1.5', '1.5.0', 0],
  ['1.5.24-beta', '1.5.24', 0],
  ['beta2', '1', -1],
  ['1.10', '1.9', 1],
])('compares version %s with %s', (one, other, result) => {
  expect(compareVersions(one, other)).toBe(result);
});

it.each([
  ['', 'rgba(64, 210, 191, 1)'],
  ['新对话', 'rgba(64, 210, 191, 1)'],
  ['Anna', '#9775FA'],
])('colours the initial of "%s"', (name, color) => expect(getAvatarBackgroundColor(name)).toBe(color));

it('knows the pictures of file types', () => {
  expect(['pdf', 'Markdown', 'TEN', 'zip'].map(getFileIcon)).toEqual([
    'file/pdf.png',
    'file/md.png',
    'file/tendata.png',
    'file/txt.png',
  ]);
});

it('fits a quick prompt to its chat', () => {
  expect(getPreBuildPrompt('开始背调', 'ali')).toBe('对询盘人所在公司进行一次全面的背景调查');
  expect(getPreBuildPrompt('客户挖掘', 'elsewhere')).toBe('');
  expect(getPreBuildPrompt('别的', 'chat')).toBeUndefined();
});

it.each([
  [{org_status: 'active', org_role: 'super_admin'}, true],
  [{org_status: 'active', org_role: 'member', user_role: 'super_admin'}, true],
  [{org_status: 'active', org_role: 'member'}, false],
  [{org_status: 'pending', org_role: 'admin'}, false],
  [null, false],
])('tells whether %j looks after an organisation', (user, expected) => {
  expect(isOrgAdminUser(user as UserInfo | null)).toBe(expected);
});
