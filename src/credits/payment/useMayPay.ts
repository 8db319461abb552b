import {useEffectEvent, useLayoutEffect, useRef} from 'react';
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
const basisOf = (kind: Kind, workspace: NavigationContext, {account}: CreditState): string =>
  JSON.stringify([
    isInOrganisation(workspace) && workspace.userInfo?.org_id,
    kind === 'vip' && [account?.member_type, account?.member_expire_at],
  ]);

interface OpenTill {
  isOpen: boolean;
  packageType: Kind;
  onError: (told: string) => void;
}

/**
 * Keeps an open till to what holds now, also when that changes on another device: `onError` hears why the user should
 * not pay any more. The result is for every press that leads to a payment. It has everything read at that moment, and
 * tells whether he may go on; nothing when nobody knows.
 */
export function useMayPay({
  isOpen,
  packageType: kind,
  onError,
}: OpenTill): () => Promise<boolean | undefined> {
  const workspace = useWorkspaceStore();
  const credits = useCreditStore();
  const chosenFor = useRef<string>(undefined);

  function findObstacle(): string | undefined {
    const [user, purse] = [workspace.getState(), credits.getState()];
    if (user.userPhase === 'read' && !mayBuy(user)) return TEAM_PROVIDES;
    if (kind === 'vip' && isRunning(purse.wechatSubscription)) return CONTRACT_RUNS;
    if (kind === 'points' && tierOf(purse.account) === UNLIMITED_TIER) return NEEDS_NO_POINTS;
    return basisOf(kind, user, purse) === chosenFor.current
      ? undefined
      : '您的会员已有变动，请确认后重新选择';
  }

  const find = useEffectEvent(findObstacle);
  const tell = useEffectEvent((obstacle: string) => onError(obstacle));

  // Before the paint: what is known to make no sense does not open.
  useLayoutEffect(() => {
    if (!isOpen) return undefined;
    chosenFor.current = basisOf(kind, workspace.getState(), credits.getState());
    let isHere = true;
    const look = async (isFirst = false) => {
      if (!find()) return;
      // It may be his own payment that has changed the account. Then the till closes with that.
      if (!isFirst) await credits.getState().checkPayments();
      const obstacle = find();
      if (!obstacle || !isHere) return;
      isHere = false;
      tell(obstacle);
    };
    void look(true);
    const stops = [workspace, credits].map(store => store.subscribe(() => void look()));
    return () => {
      isHere = false;
      stops.forEach(stop => stop());
    };
  }, [credits, isOpen, kind, workspace]);

  return async () => {
    const [user, isRead] = await Promise.all([
      workspace.getState().refreshUserInfo(false),
      credits.getState().refreshCredit(),
      credits.getState().checkPayments(),
    ]);
    return user && isRead ? findObstacle() === undefined : undefined;
  };
}
