import type {Points} from '@/api/credits';

const grouped = new Intl.NumberFormat();

/** A count of points with its thousands apart. */
const formatPoints = (points: number): string => grouped.format(points);

/** The same for a balance, which is not known before it was read. */
export const formatBalance = (points: number | undefined): string =>
  points === undefined ? '–' : formatPoints(points);

/** The amount of a ledger entry; a gain carries its sign as a charge does. */
export function formatAmount(points: Points | null | undefined): {text: string; isGain: boolean} {
  const amount = Number(points) || 0;
  const isGain = amount > 0;
  return {text: `${isGain ? '+' : ''}${formatPoints(amount)}`, isGain};
}
