import {getEnvVar} from '@/core/env';
import type {UserInfo} from '@/core/request/types';

// Accounts that may work without a phone number, such as those of the app shops' reviewers.
const EXEMPT_EMAILS = new Set(
  getEnvVar('PHONE_BIND_EXEMPT_EMAILS', '')
    .split(',')
    .map(email => email.trim())
    // An account without an address is not exempt.
    .filter(Boolean),
);

/** Whether the account is stopped until it has a phone number. */
export const mustBindPhone = (user: UserInfo | null): boolean =>
  user !== null && !user.phone && !EXEMPT_EMAILS.has(user.email);
