import type {MemberPackage} from '@/api/credits';

type Price = number | null | undefined;

/**
 * How many tenths of its list price something costs, rounded up to one decimal; 0 when a price is missing.
 * The steps keep their order, since another one rounds other prices up.
 */
export function calculateDiscountZhe(originalPrice: Price, price: Price): number {
  if (!originalPrice || !price) return 0;
  const tenths = (price / originalPrice) * 10;
  return Number((Math.ceil(tenths * 10) / 10).toFixed(1));
}

interface DiscountOffer {
  /** In yuan. */
  price: number;
  /** 0 when there is no saving to tell of. */
  zhe: number;
}

/** The first month's price. Nothing until the package is known. */
export function firstMonthOffer(item: MemberPackage | undefined): DiscountOffer | undefined {
  const {first_month_price: price = 0, member_price = 0, member_original_price} = item ?? {};
  if (!(member_price > 0 && price > 0)) return undefined;
  return {price, zhe: price === member_price ? 0 : calculateDiscountZhe(member_original_price, price)};
}

/** The largest saving is the premium plan's, the lowest ratio the basic plan's. Neither is told before it is known. */
export function bannerLabels(premium: MemberPackage | undefined, basic: MemberPackage | undefined) {
  const saving = Math.round((premium?.member_original_price ?? 0) - (premium?.first_month_price ?? Infinity));
  const zhe = calculateDiscountZhe(basic?.member_original_price, basic?.first_month_price);
  return {
    reduceLabel: saving > 0 ? `减 ¥${saving}` : undefined,
    zheLabel: zhe > 0 && zhe < 10 ? `${zhe}折` : undefined,
  };
}
