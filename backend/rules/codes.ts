import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {object, optional, text, type Field} from '../web/fields.ts';
import {refuse} from '../web/refusal.ts';

/** "+86 138…", "86138…" and "138…" are one number. */
export function phoneDigits(phone: string): string {
  const digits = phone.replace(/\D/g, '');
  return digits.length === 11 ? `86${digits}` : digits;
}

const contactMembers = object({type: optional(text), phone: optional(text), email: optional(text)});

/** `{type, phone}` or `{type, email}` as one normal text, "8613800138000" or "li@example.com". */
export const contact: Field<string> = (value, name) => {
  const {type, phone, email} = contactMembers(value, name);
  const isPhone = type ? type === 'phone' : !email;
  const normal = isPhone ? phoneDigits(phone ?? '') : (email ?? '').trim().toLowerCase();
  const isValid = isPhone ? /^\d{8,15}$/.test(normal) : /^[^\s@]+@[^\s@]+$/.test(normal);
  return isValid ? normal : refuse(400, isPhone ? '请输入有效的手机号' : '请输入有效的邮箱地址');
};

export const isEmail = (address: string) => address.includes('@');

export function userByContact(state: State, address: string): User | undefined {
  const key = isEmail(address) ? 'email' : 'phone';
  return state.users.find(user => user[key] !== '' && user[key] === address);
}

const CODE_LIFETIME_MS = 10 * 60_000;

export function sendCode(state: State, address: string): void {
  state.codes.set(address, Date.now());
}

const looksRight = (code: string) => /^\d{6}$/.test(code) && code !== '000000';

/** Any six digits but 000000 are right, once a code has been sent there. */
export function checkCode(state: State, address: string, code: string): void {
  const sentAt = state.codes.get(address);
  if (sentAt === undefined || Date.now() - sentAt > CODE_LIFETIME_MS) refuse(400, '验证码已过期，请重新获取');
  if (!looksRight(code)) refuse(400, '验证码错误');
}

export function checkPassword(password: string): void {
  if (!looksRight(password)) refuse(400, '账号或密码错误');
}
