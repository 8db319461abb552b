import {maskEmail, maskPhone} from './masks';

it.each([
  ['+8613812345678', '138******78'],
  ['86 123456 ', '123*56'],
  ['+8612345', '12345'],
  ['', '未绑定'],
])('masks the number %j as %s', (phone, masked) => expect(maskPhone(phone)).toBe(masked));

it.each([
  ['wangfang@corp.cn', 'wan***ng@corp.cn'],
  ['wangf@corp.cn', 'wangf@corp.cn'],
  ['wangfa@ng@corp.cn', 'wan*fa@ng@corp.cn'],
  ['wangfang', 'wangfang'],
  [undefined, '未绑定'],
])('masks the address %j as %s', (email, masked) => expect(maskEmail(email)).toBe(masked));
