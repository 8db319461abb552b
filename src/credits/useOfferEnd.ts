import {useEffect, useState} from 'react';
import {onReturnToFront} from '@/device/browsing/returnToFront';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {HAS_MONTHLY_PRICES, offerEndOf} from '@/state/credits/membership';

/**
 * The end of the user's discount offer, if it was running when he turned to this screen.
 * The clock alone does not end it: prices must not change under the eyes of somebody who is choosing.
 */
export function useOfferEnd(): number | undefined {
  const endMs = useCreditContext(credits => offerEndOf(credits.account));
  const [turnedTo, setTurnedTo] = useState(Date.now);
  useEffect(() => onReturnToFront(() => setTurnedTo(Date.now())), []);
  return HAS_MONTHLY_PRICES && endMs > turnedTo ? endMs : undefined;
}
