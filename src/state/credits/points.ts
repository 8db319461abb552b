import type {Points} from '@/api/credits';
import {groupDigits} from '@/core/groupDigits';

export const formatPoints = (points: number): string => groupDigits(points);

/** Yuan with so many decimals, or with all that it has: one sum reads the same everywhere. Nothing without a price. */
export function formatPrice(price: number | null | undefined, decimals = 2): string {
  if (typeof price !== 'number') return '';
  // 29.955 is held as 29.9549…, which `toFixed` alone would round down.
  const cents = Math.round(Number((price * 100).toPrecision(15)));
  const needed = cents % 100 === 0 ? 0 : cents % 10 === 0 ? 1 : 2;
  return (cents / 100).toFixed(Math.max(decimals, needed));
}

/** What the user can spend, which is not known before it was read. */
export function formatBalance(points: number | undefined): string {
  if (points === undefined) return '–';
  return points === Infinity ? '不限量' : formatPoints(points);
}

/** The amount of a ledger entry; a gain carries its sign as a charge does. */
export function formatAmount(points: Points | null | undefined): {text: string; isGain: boolean} {
  const amount = Number(points) || 0;
  const isGain = amount > 0;
  return {text: `${isGain ? '+' : ''}${formatPoints(amount)}`, isGain};
}
