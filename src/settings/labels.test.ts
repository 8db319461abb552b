import {formatBytes} from './formatBytes';
import {maskEmail, maskPhone} from './security/masks';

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

it.each([
  [-1, '0 B'],
  [NaN, '0 B'],
  [1023, '1023 B'],
  [1024, '1.0 KB'],
  [1280, '1.3 KB'],
  [1024 ** 2 - 1, '1024.0 KB'],
  [1024 ** 2, '1.00 MB'],
  [2048 * 1024 ** 3, '2048.00 GB'],
])('writes %d bytes as %s', (bytes, label) => expect(formatBytes(bytes)).toBe(label));
