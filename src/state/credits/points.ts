import type {Points} from '@/api/credits';
import {groupDigits} from '@/core/groupDigits';

/** A count of points with its thousands apart. */
export const formatPoints = (points: number): string => groupDigits(points);

/** Yuan with exactly so many decimals, a half rounded up; nothing for a price that is missing. */
export function formatPrice(price: number | null | undefined, decimals = 2): string {
  if (typeof price !== 'number') return '';
  const scale = 10 ** decimals;
  // 29.95 is held as 29.9499…, which `toFixed` alone would round down.
  return (Math.round(Number((price * scale).toPrecision(15))) / scale).toFixed(decimals);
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
