import {useEffect, useEffectEvent, useRef} from 'react';
import {useCreditStore} from '@/state/credits/CreditProvider';
import {isRunning, tierOf, UNLIMITED_TIER} from '@/state/credits/membership';
import {
  hasNewMembership,
  holdingsOf,
  isPayingForMembership,
  MEMBERSHIP_CHANGED,
} from '@/state/credits/payments';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {isInOrganisation, mayBuy} from '@/state/workspace/roles';

export const TEAM_PROVIDES = '会员和小鱼干由团队统一管理，需要更多请联系管理员';
export const NEEDS_NO_POINTS = '您的小鱼干不限量，无需购买加量包';
export const CONTRACT_RUNS = '现在购买会重复付费，请先在“订阅管理”中取消自动续费。';

/** The team whose account a payment reaches; none for the user's own. */
export const payeeOf = (workspace: NavigationContext): string | undefined =>
  isInOrganisation(workspace) ? String(workspace.userInfo?.org_id) : undefined;

interface OpenTill {
  isOpen: boolean;
  packageType: 'points' | 'vip';
  onError: (told: string) => void;
}

/**
 * For every press that leads to a payment: has everything read at that moment, and tells whether the user may go on;
 * nothing when nobody knows. `onError` hears why he should not. Once a code is out the till stays until its order is
 * decided; only what sends the money to another account closes it earlier.
 */
export function useMayPay({isOpen, packageType, onError}: OpenTill): () => Promise<boolean | undefined> {
  const workspace = useWorkspaceStore();
  const credits = useCreditStore();
  /** How things stood at the opening. Nothing once the till has closed, or its user was told why it should. */
  const atOpening = useRef<{payee?: string; held: ReturnType<typeof holdingsOf>}>(undefined);

  function findDetour(): string | undefined {
    const user = workspace.getState();
    if (user.userPhase === 'read' && !mayBuy(user)) return TEAM_PROVIDES;
    const payee = payeeOf(user);
    if (payee === atOpening.current?.payee) return undefined;
    return `${payee ? '您已加入团队' : '您已不在原团队中'}，请确认后重新选择`;
  }

  function findNeedless(): string | undefined {
    const purse = credits.getState();
    if (packageType === 'points')
      return tierOf(purse.account) === UNLIMITED_TIER ? NEEDS_NO_POINTS : undefined;
    if (isRunning(purse.wechatSubscription)) return CONTRACT_RUNS;
    const held = atOpening.current?.held;
    return held && hasNewMembership(held, holdingsOf(purse)) ? MEMBERSHIP_CHANGED : undefined;
  }

  function refuse(obstacle: string): false {
    if (atOpening.current) onError(obstacle);
    atOpening.current = undefined;
    return false;
  }

  async function mayPay(): Promise<boolean | undefined> {
    const {refreshCredit, refreshAllVipInfo, refreshCreditPackageList, checkPayments} = credits.getState();
    const [user, ...areRead] = await Promise.all([
      workspace.getState().refreshUserInfo(false),
      refreshCredit(),
      packageType === 'vip' ? refreshAllVipInfo() : refreshCreditPackageList(),
      checkPayments(),
    ]);
    if (!user || areRead.includes(false)) return undefined;
    const detour = findDetour();
    if (detour) return refuse(detour);
    // The till says so itself, and waits for that payment.
    if (packageType === 'vip' && isPayingForMembership(credits.getState(), payeeOf(workspace.getState())))
      return false;
    const needless = findNeedless();
    return needless ? refuse(needless) : true;
  }

  const find = useEffectEvent(findDetour);
  const close = useEffectEvent(refuse);
  useEffect(() => {
    if (!isOpen) return undefined;
    atOpening.current = {payee: payeeOf(workspace.getState()), held: holdingsOf(credits.getState())};
    let isAsking = false;
    const stop = workspace.subscribe(async () => {
      if (isAsking || !find()) return;
      isAsking = true;
      // What is only held closes nothing.
      const detour = (await workspace.getState().refreshUserInfo(false)) && find();
      if (detour) close(detour);
      isAsking = false;
    });
    return () => {
      atOpening.current = undefined;
      stop();
    };
  }, [credits, isOpen, workspace]);

  return mayPay;
}
