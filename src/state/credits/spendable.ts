import type {CreditState} from './creditStore';
import {tierOf, UNLIMITED_TIER} from './membership';

export type Purse = Pick<
  CreditState,
  'accountPhase' | 'account' | 'credit' | 'quotaEnabled' | 'remainingQuota'
>;

const balanceOf = ({account, credit}: Purse) => (tierOf(account) === UNLIMITED_TIER ? Infinity : credit);

/** The user's organisation leaves him less of his limit than the account holds. */
export const isHeldByLimit = (purse: Purse): boolean =>
  purse.quotaEnabled && purse.remainingQuota < balanceOf(purse);

/**
 * The points that this user can spend now, for every badge, sheet and offer: what the account holds, and no more than
 * what his organisation leaves him of his limit. Infinity without any limit; nothing until the account was read. Below
 * 0 he owes points, which the next ones that he buys pay back; a limit that is exceeded is no debt.
 */
export function spendableOf(purse: Purse): number | undefined {
  if (purse.accountPhase !== 'read') return undefined;
  return isHeldByLimit(purse) ? Math.max(0, purse.remainingQuota) : balanceOf(purse);
}
