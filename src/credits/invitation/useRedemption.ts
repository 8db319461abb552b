import {useEffect, useEffectEvent, useState} from 'react';
import {takeAnswer} from '@/core/questions';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {CODE_LENGTH, forgetLinkedCode, readLinkedCode} from '@/state/credits/linkedCode';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useRetryByItself} from '@/ui/states/useRetryByItself';
import {useOneAtATime} from '@/ui/useOneAtATime';

export const withoutGaps = (code: string) => code.replace(/[\s_]/g, '').slice(0, CODE_LENGTH);

/** Redeems a friend's code: one that is entered, and by itself the one that an invitation link has brought. */
export function useRedemption() {
  const hasPhone = useNavigationContext(workspace => Boolean(workspace.userInfo?.phone));
  const isBound = useCreditContext(credits => credits.personalInvitationCode?.is_bound_invitation_code);
  const isOwnCodeKnown = useCreditContext(credits => credits.personalInvitationCode !== null);
  const redeemCode = useCreditContext(credits => credits.redeemInvitationCode);
  const userId = useAuthContext(auth => auth.authData?.userId);
  const [linkedCode] = useState(() => readLinkedCode(userId));
  const [entry, setEntry] = useState(linkedCode);
  const [isSubmitting, run] = useOneAtATime();
  const [isLinkUnanswered, setIsLinkUnanswered] = useState(false);

  /** Tells whether the code is done with. One that went unanswered may be good yet. */
  async function redeem(given: string, isRetry = false): Promise<boolean> {
    const code = withoutGaps(given);
    if (!hasPhone || isBound || code.length !== CODE_LENGTH) return true;
    let outcome: boolean | undefined;
    await run(async () => {
      outcome = await redeemCode(code, isRetry);
      if (outcome) setEntry('');
    });
    return outcome !== undefined;
  }

  /**
   * Tells whether it went unanswered. It is kept until it is done with, so that it outlives a bad line and a reload.
   */
  async function redeemLinkedCode(): Promise<boolean> {
    const code = readLinkedCode(userId);
    if (code.length !== CODE_LENGTH) return false;
    const isDone = await redeem(code, isLinkUnanswered);
    if (isDone) forgetLinkedCode();
    return !isDone;
  }
  const redeemFirst = useEffectEvent(redeemLinkedCode);
  // Only the user's own record tells whether he has redeemed one already.
  const canRedeem = hasPhone && isOwnCodeKnown;
  useEffect(() => (canRedeem ? takeAnswer(redeemFirst(), setIsLinkUnanswered) : undefined), [canRedeem]);
  useRetryByItself(isLinkUnanswered, async () => setIsLinkUnanswered(await redeemLinkedCode()));

  return {entry, setEntry, isSubmitting, submit: () => void redeem(entry)};
}

/** For a layout without the invitation dialog: a link that is opened there rewards both friends all the same. */
export function InvitationLinkReader() {
  useRedemption();
  return null;
}
