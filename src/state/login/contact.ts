import type {Contact} from '@/api/auth';
import {getEnvVar} from '@/core/env';

/** The "bind-" methods add a number or an address to the signed-in account. */
export type LoginMethod = 'phone' | 'email' | 'bind-phone' | 'bind-email';

export interface LoginForm {
  email: string;
  /** Without the dialling prefix. */
  phone: string;
  otpCode: string;
  invitation_code: string;
}

export const BLANK_FORM: LoginForm = {email: '', phone: '', otpCode: '', invitation_code: ''};

export const COUNTRY_CODE = '+86';

export const isEmailMethod = (method: LoginMethod) => method === 'email' || method === 'bind-email';
export const isBindingMethod = (method: LoginMethod) => method === 'bind-phone' || method === 'bind-email';

/** What is pasted with a number: blanks, dashes, brackets, and the marks of its direction that address books add. */
const AROUND_DIGITS = /[\s\-\u2010-\u2015().\u200b-\u200f\u202a-\u202e\u2060-\u2069\ufeff]/g;

/** The number as it is dialled at home, however it was written. What is no such number stays recognisable. */
export const readPhone = (text: string): string =>
  text
    .normalize('NFKC')
    .replace(AROUND_DIGITS, '')
    .replace(/^(\+|00)?86(?=1\d{10}$)/, '');

export const readEmail = (text: string): string => text.normalize('NFKC').trim();

export const validateEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(readEmail(text));
export const validatePhone = (text: string): boolean => /^1[3-9]\d{9}$/.test(readPhone(text));

/** What is wrong with the address that the method asks for, or nothing. */
export function contactError(method: LoginMethod, {email, phone}: LoginForm): string | undefined {
  if (isEmailMethod(method)) return validateEmail(email) ? undefined : '请输入有效的邮箱地址';
  return validatePhone(phone) ? undefined : '请输入有效的手机号码';
}

export function contactOf(method: LoginMethod, {email, phone}: LoginForm): Contact {
  return isEmailMethod(method)
    ? {type: 'email', email: readEmail(email)}
    : {type: 'phone', phone: COUNTRY_CODE + readPhone(phone)};
}

/** Whether a number or an address is somebody's. The server keeps both in a writing of its own. */
export const hasContact = (
  person: {email: string; phone: string},
  {email, phone = ''}: {email?: string; phone?: string},
): boolean =>
  email ? person.email.toLowerCase() === email.toLowerCase() : readPhone(person.phone) === readPhone(phone);

/** For a field that takes either. */
export const methodOf = (text: string): LoginMethod => (/[@＠]/.test(text) ? 'email' : 'phone');

/** App reviewers cannot receive a code: their accounts take a password of six digits in its place. */
export function isReviewAccount(email: string): boolean {
  const address = readEmail(email).toLowerCase();
  return address !== '' && getEnvVar('REVIEW_ACCOUNT_EMAILS', '').toLowerCase().split(',').includes(address);
}
