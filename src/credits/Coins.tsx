import {DoubleFishCoin, FishCoin, TripleFishCoin, type IconProps} from '@/ui/icons';

const COINS = {single: FishCoin, double: DoubleFishCoin, triple: TripleFishCoin};

export type FishType = keyof typeof COINS;

/** One, two or three fish; nothing for another word. */
export function Coins({fishType, ...icon}: IconProps & {fishType: FishType | (string & {})}) {
  if (!Object.hasOwn(COINS, fishType)) return null;
  const Mark = COINS[fishType as FishType];
  return <Mark {...icon} />;
}
