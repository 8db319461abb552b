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

const STANDARD_OFFER: DiscountOffer = {price: 9.9, zhe: 1.8};

/** The first month's price, or the standard offer until the package is known. */
export function firstMonthOffer(item: MemberPackage | undefined): DiscountOffer {
  const {first_month_price: price = 0, member_price = 0, member_original_price} = item ?? {};
  if (!(member_price > 0 && price > 0)) return STANDARD_OFFER;
  return {price, zhe: price === member_price ? 0 : calculateDiscountZhe(member_original_price, price)};
}

const STANDARD_LABELS = {reduceLabel: '减 ¥79', zheLabel: '2折'};

/** The largest saving is the premium plan's, the lowest ratio the basic plan's. */
export function bannerLabels(premium: MemberPackage | undefined, basic: MemberPackage | undefined) {
  const {member_price = 0, member_original_price: list = 0, first_month_price: first = 0} = premium ?? {};
  if (!(member_price > 0 && list > 0 && first > 0) || list === first) return STANDARD_LABELS;
  const saving = Math.round(list - first);
  const zhe = calculateDiscountZhe(basic?.member_original_price, basic?.first_month_price);
  return {
    reduceLabel: saving > 0 ? `减 ¥${saving}` : STANDARD_LABELS.reduceLabel,
    zheLabel: zhe > 0 ? `${zhe}折` : STANDARD_LABELS.zheLabel,
  };
}
