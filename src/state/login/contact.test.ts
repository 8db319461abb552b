import {BLANK_FORM, contactError, contactOf, methodOf} from './contact';

it.each([
  ['13900139007', '+8613900139007'],
  ['+86 139 0013 9007', '+8613900139007'],
  ['86-139-0013-9007', '+8613900139007'],
  ['0086 (139) 0013 9007 ', '+8613900139007'],
  ['\u202a+86 139 0013 9007\u202c', '+8613900139007'],
  ['１３９００１３９００７', '+8613900139007'],
  [' li@example.com\n', 'li@example.com'],
  ['1390013900', '请输入有效的手机号码'],
  ['86139001390', '请输入有效的手机号码'],
  ['+1 139 0013 9007', '请输入有效的手机号码'],
  ['li @example.com', '请输入有效的邮箱地址'],
])('reads %j as it was meant', (typed, meant) => {
  const form = {...BLANK_FORM, email: typed, phone: typed};
  const method = methodOf(typed);
  const contact = contactOf(method, form);
  expect(contactError(method, form) ?? (contact.type === 'email' ? contact.email : contact.phone)).toBe(
    meant,
  );
});
