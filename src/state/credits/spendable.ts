import type {CreditState} from './creditStore';
import {tierOf, UNLIMITED_TIER} from './membership';

export type Purse = Pick<
  CreditState,
  'accountPhase' | 'account' | 'credit' | 'quotaEnabled' | 'remainingQuota'
>;

/**
 * The points that this user can spend now, for every badge, sheet and offer: what the account holds, and no more than
 * what his organisation leaves him of his limit. Infinity without any limit; nothing until the account was read.
 */
export function spendableOf(purse: Purse): number | undefined {
  if (purse.accountPhase !== 'read') return undefined;
  const balance = tierOf(purse.account) === UNLIMITED_TIER ? Infinity : purse.credit;
  return purse.quotaEnabled ? Math.min(balance, purse.remainingQuota) : balance;
}
