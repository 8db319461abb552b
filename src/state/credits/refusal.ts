import {tellMoment} from '@/state/freshness/freshness';
import {isHeldByLimit, spendableOf, type Purse} from './spendable';

/** Who can get this user more points: himself, as he buys them, or somebody whom he asks. */
export type Supplier = 'himself' | 'administrator' | 'service';

const TEXTS: Readonly<Record<Supplier, string>> = {
  himself: '小鱼干余额不足以支持该查询，请充值后重试',
  administrator: '小鱼干不足以支持该查询，请联系管理员后重试',
  // No screen sells points to a team.
  service: '团队小鱼干余额不足以支持该查询，请联系客服处理',
};

/** For whom his organisation's limit, not the account, is what ends first. */
const LIMIT_TEXTS: typeof TEXTS = {
  himself: TEXTS.himself,
  administrator: '小鱼干额度不足以支持该查询，请联系管理员提升额度后重试',
  service: '您的小鱼干额度不足以支持该查询，请先在网页端或桌面端的团队管理中提升额度',
};

/** The signed-in user's. Held here for the answer streams, which see no other store. */
let supplier: Supplier = 'himself';
let lacks = TEXTS;

export function setSupplier(present: Supplier, isLimited = false): void {
  supplier = present;
  lacks = isLimited ? LIMIT_TEXTS : TEXTS;
}

/** Why something of this price is out of reach, in words for the user; null when it is not, or when nobody knows. */
export function findPointsRefusal(price: number | undefined, purse: Purse): string | null {
  const points = spendableOf(purse);
  if (price === undefined || points === undefined) return null;
  // A limit that is already exceeded refuses even what is free.
  if (isHeldByLimit(purse)) return price > purse.remainingQuota ? LIMIT_TEXTS[supplier] : null;
  return price > Math.max(0, points) ? TEXTS[supplier] : null;
}

/** To be called when the backend has refused for lack of points: has them read again, and gives the words for the user. */
export function notePointsRefusal(): string {
  tellMoment('pointsRefused');
  return lacks[supplier];
}
