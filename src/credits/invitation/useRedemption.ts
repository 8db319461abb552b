import {useEffect, useEffectEvent, useState} from 'react';
import {failureText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {readPageQuery, removePageQuery} from '@/device/browsing/pageQuery';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOneAtATime} from '@/ui/useOneAtATime';

export const CODE_LENGTH = 6;
export const CODE_QUERY_KEY = 'sId';

const REFUSED = '邀请码兑换失败';

export const withoutGaps = (code: string) => code.replace(/[\s_]/g, '').slice(0, CODE_LENGTH);

/** Redeems a friend's code: one that is entered, and by itself the one that an invitation link has brought. */
export function useRedemption() {
  const hasPhone = useNavigationContext(workspace => Boolean(workspace.userInfo?.phone));
  const isBound = useCreditContext(credits => credits.personalInvitationCode?.is_bound_invitation_code);
  const isOwnCodeKnown = useCreditContext(credits => credits.personalInvitationCode !== null);
  const activate = useCreditContext(credits => credits.activateInvitationCodeReward);
  const refreshCredit = useCreditContext(credits => credits.refreshCredit);
  const refreshNotices = useCreditContext(credits => credits.refreshNotifyMessages);
  const [linkedCode] = useState(() => readPageQuery(CODE_QUERY_KEY));
  const [entry, setEntry] = useState(linkedCode);
  const [isSubmitting, run] = useOneAtATime();

  function redeem(given: string) {
    const code = withoutGaps(given);
    if (hasPhone && !isBound && code.length === CODE_LENGTH) void run(() => send(code));
  }

  async function send(code: string) {
    try {
      if (!(await activate({code}))) return showToast(REFUSED, 'error');
      await refreshCredit();
      showToast('邀请码兑换成功', 'success');
      await refreshNotices();
      setEntry('');
    } catch (failure) {
      console.warn('[invitation] The code was not redeemed:', failure);
      showToast(failureText(failure, REFUSED), 'error');
    }
  }

  const redeemLinkedCode = useEffectEvent(() => {
    const code = readPageQuery(CODE_QUERY_KEY);
    if (code.length !== CODE_LENGTH) return;
    removePageQuery(CODE_QUERY_KEY);
    redeem(code);
  });
  // Only the user's own record tells whether he has redeemed one already.
  useEffect(() => {
    if (hasPhone && isOwnCodeKnown) redeemLinkedCode();
  }, [hasPhone, isOwnCodeKnown]);

  return {entry, setEntry, isSubmitting, submit: () => redeem(entry)};
}

/** For a layout without the invitation dialog: a link that is opened there rewards both friends all the same. */
export function InvitationLinkReader() {
  useRedemption();
  return null;
}
