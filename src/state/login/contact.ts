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

export const validateEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
export const validatePhone = (text: string): boolean => /^1[3-9]\d{9}$/.test(text);

/** What is wrong with the address that the method asks for, or nothing. */
export function contactError(method: LoginMethod, {email, phone}: LoginForm): string | undefined {
  if (isEmailMethod(method)) return validateEmail(email) ? undefined : '请输入有效的邮箱地址';
  return validatePhone(phone) ? undefined : '请输入有效的手机号码';
}

export function contactOf(method: LoginMethod, {email, phone}: LoginForm): Contact {
  return isEmailMethod(method) ? {type: 'email', email} : {type: 'phone', phone: COUNTRY_CODE + phone};
}

/** App reviewers cannot receive a code: their accounts take a password of six digits in its place. */
export function isReviewAccount(email: string): boolean {
  return email !== '' && getEnvVar('REVIEW_ACCOUNT_EMAILS', '').split(',').includes(email);
}
