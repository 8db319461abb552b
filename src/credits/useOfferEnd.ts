import {useMemo} from 'react';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {HAS_MONTHLY_PRICES, offerEndOf} from '@/state/credits/membership';

const isAhead = (moment: number) => moment > Date.now();

/**
 * The end of the user's discount offer, if it was running when the account named it.
 * The clock alone does not end it: prices must not change under the eyes of somebody who is choosing.
 */
export function useOfferEnd(): number | undefined {
  const endMs = useCreditContext(credits => offerEndOf(credits.account));
  return useMemo(() => (HAS_MONTHLY_PRICES && isAhead(endMs) ? endMs : undefined), [endMs]);
}
