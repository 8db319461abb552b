import {useEffect, useEffectEvent, useRef} from 'react';
import {useCreditStore} from '@/state/credits/CreditProvider';
import type {CreditState} from '@/state/credits/creditStore';
import {isRunning, tierOf, UNLIMITED_TIER} from '@/state/credits/membership';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {isInOrganisation, mayBuy} from '@/state/workspace/roles';

export const TEAM_PROVIDES = '会员和小鱼干由团队统一管理，需要更多请联系管理员';
export const NEEDS_NO_POINTS = '您的小鱼干不限量，无需购买加量包';
export const CONTRACT_RUNS = '现在购买会重复付费，请先在“订阅管理”中取消自动续费。';

type Kind = 'points' | 'vip';

/** Whose account a payment reaches, and the membership that it would change: an offer and its price are for these. */
const basisOf = (kind: Kind, workspace: NavigationContext, {account, wechatSubscription}: CreditState) => ({
  team: isInOrganisation(workspace) ? workspace.userInfo?.org_id : undefined,
  membership: kind === 'vip' ? `${tierOf(account)} ${account?.member_expire_at}` : undefined,
  hasContract: kind === 'vip' && isRunning(wechatSubscription),
});

interface OpenTill {
  isOpen: boolean;
  packageType: Kind;
  onError: (told: string) => void;
}

/**
 * For every press that leads to a payment: has everything read at that moment, and tells whether the user may go on;
 * nothing when nobody knows. `onError` hears why he should not, also when that changes on another device while the till
 * is open.
 */
export function useMayPay({
  isOpen,
  packageType: kind,
  onError,
}: OpenTill): () => Promise<boolean | undefined> {
  const workspace = useWorkspaceStore();
  const credits = useCreditStore();
  /** How things stood at the opening. Nothing once the till has closed, or its user was told why it should. */
  const atOpening = useRef<ReturnType<typeof basisOf>>(undefined);

  function findObstacle(): string | undefined {
    const [user, purse] = [workspace.getState(), credits.getState()];
    if (user.userPhase === 'read' && !mayBuy(user)) return TEAM_PROVIDES;
    if (kind === 'points' && tierOf(purse.account) === UNLIMITED_TIER) return NEEDS_NO_POINTS;
    const before = atOpening.current;
    const {team, membership, hasContract} = basisOf(kind, user, purse);
    if (team !== before?.team) return `${team ? '您已加入团队' : '您已不在原团队中'}，请确认后重新选择`;
    // One that has just begun may be what he is paying for: nobody advises him to end that.
    if (hasContract && before?.hasContract) return CONTRACT_RUNS;
    return hasContract || membership !== before?.membership
      ? '您的会员已有变动，请确认后重新选择'
      : undefined;
  }

  async function mayPay(): Promise<boolean | undefined> {
    const [user, isRead] = await Promise.all([
      workspace.getState().refreshUserInfo(false),
      credits.getState().refreshCredit(),
      // If it is his own payment that has changed the account, the till closes with that.
      credits.getState().checkPayments(),
    ]);
    if (!user || !isRead) return undefined;
    const obstacle = findObstacle();
    if (!obstacle) return true;
    if (atOpening.current) onError(obstacle);
    atOpening.current = undefined;
    return false;
  }

  const find = useEffectEvent(findObstacle);
  const ask = useEffectEvent(mayPay);
  useEffect(() => {
    if (!isOpen) return undefined;
    atOpening.current = basisOf(kind, workspace.getState(), credits.getState());
    let isAsking = false;
    // What is only held closes nothing.
    const follow = async () => {
      if (isAsking || !find()) return;
      isAsking = true;
      await ask();
      isAsking = false;
    };
    const stops = [workspace, credits].map(store => store.subscribe(follow));
    return () => {
      atOpening.current = undefined;
      stops.forEach(stop => stop());
    };
  }, [credits, isOpen, kind, workspace]);

  return mayPay;
}
