import ChevronRight from 'lucide-react-native/icons/chevron-right';
import X from 'lucide-react-native/icons/x';
import {useEffect, useMemo, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {STORAGE_KEYS} from '@/core/constants';
import {useStorageValue} from '@/core/storage/hooks';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms, palette} from '@/ui/tokens';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {firstMonthOffer} from '@/state/credits/discount';
import {firstMonthOf, HAS_MONTHLY_PRICES, offerEndOf} from '@/state/credits/membership';
import {useShown} from '@/state/freshness/useShown';
import {IconButton} from '@/ui/controls/IconButton';
import {CouponBadge} from './CouponBadge';
import {toClockCells, useRemainingTime} from './useRemainingTime';

interface MembershipPromoBubbleProps {
  /** Leads to the membership centre. */
  onPressCta: () => void;
  /** Tells the host that the bubble takes no room. Comes again with every update of a hidden bubble. */
  onDismiss?: () => void;
  /** Of the pointer, from the bubble's left edge. */
  pointerLeft?: number;
}

/** Advertises the discounted first month for as long as the user's offer runs. */
export function MembershipPromoBubble({onPressCta, onDismiss, pointerLeft}: MembershipPromoBubbleProps) {
  const endMs = useCreditContext(credits => offerEndOf(credits.account));
  const isHiddenForever = useStorageValue(STORAGE_KEYS.MEMBERSHIP_PROMO_BUBBLE_HIDE_FOREVER, {
    defaultValue: false,
  });
  const [isClosed, setIsClosed] = useState(false);
  const remaining = useRemainingTime(endMs);
  const hasOffer = useCreditContext(credits => firstMonthOf(credits.account) !== undefined);
  const isVisible = HAS_MONTHLY_PRICES && !isHiddenForever && !isClosed && hasOffer && remaining > 0;

  // After every update and not only when it hides: the host forgets the message when it shows another chat.
  useEffect(() => {
    if (!isVisible) onDismiss?.();
  });

  if (!isVisible) return null;

  const close = () => {
    onDismiss?.();
    setIsClosed(true);
    console.warn('用户关闭折扣气泡');
  };
  return <Bubble remaining={remaining} pointerLeft={pointerLeft} onPressCta={onPressCta} onClose={close} />;
}

interface BubbleProps {
  remaining: number;
  pointerLeft?: number;
  onPressCta: () => void;
  onClose: () => void;
}

function Bubble({remaining, pointerLeft = ms(43), onPressCta, onClose}: BubbleProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.card, {backgroundColor: Colors.BG_1}]}>
      <View style={styles.row}>
        <CouponBadge text="专享特惠券" />
        <Text numberOfLines={1} style={[styles.headline, {color: Colors.TEXT_1}]}>
          超低折扣专享优惠
        </Text>
        <IconButton aria-label="关闭" hoverType="opacity" onPress={onClose} style={styles.close}>
          <X size={ms(16)} color={Colors.TEXT_2} />
        </IconButton>
      </View>
      <View style={styles.row}>
        <View style={styles.offer}>
          <OfferLine />
          <Countdown remaining={remaining} />
        </View>
        <GeneralPressable
          onPress={onPressCta}
          hoverType="opacity"
          style={[styles.cta, {backgroundColor: Colors.DISCOUNT_ORANGE}]}
        >
          <Text style={styles.ctaText}>立即开通</Text>
          <ChevronRight size={ms(16)} color={palette.white} />
        </GeneralPressable>
      </View>
      <View style={[styles.pointer, {left: pointerLeft, borderTopColor: Colors.BG_1}]} />
    </View>
  );
}

function OfferLine() {
  useShown('offers');
  const {Colors} = useThemeContext();
  const item = useCreditContext(({account, purchasableVipInfo}) => {
    const lowest = firstMonthOf(account);
    return lowest ? purchasableVipInfo[lowest] : undefined;
  });
  const offer = useMemo(() => firstMonthOffer(item), [item]);
  const strong = [styles.strong, {color: Colors.DISCOUNT_ORANGE}];
  return (
    <Text style={[styles.line, {color: Colors.TEXT_1}]}>
      {offer ? '首月会员 ' : '首月会员限时特惠'}
      {offer && (
        <>
          <Text style={strong}>{offer.price}元</Text>
          {' 起'}
        </>
      )}
      {!!offer?.zhe && (
        <>
          {'，低至 '}
          <Text style={strong}>{offer.zhe}折</Text>
          {'！'}
        </>
      )}
    </Text>
  );
}

function Countdown({remaining}: {remaining: number}) {
  const {Colors} = useThemeContext();
  const [hours, minutes, seconds] = toClockCells(remaining);
  const digits = [styles.digits, {color: Colors.DISCOUNT_ORANGE}];
  return (
    <View accessible aria-label={`优惠即将失效 ${hours}:${minutes}:${seconds}`} style={styles.countdown}>
      <Text style={[styles.countdownLabel, {color: Colors.TEXT_2}]}>优惠即将失效</Text>
      <Text style={digits}>{hours}</Text>
      <Text style={styles.colon}>:</Text>
      <Text style={digits}>{minutes}</Text>
      <Text style={styles.colon}>:</Text>
      <Text style={digits}>{seconds}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    borderRadius: ms(12),
    paddingVertical: ms(10),
    paddingHorizontal: ms(12),
    gap: ms(8),
    // Room for the pointer, and some air between it and the speaker.
    marginBottom: ms(16),
    shadowColor: '#000',
    shadowOffset: {width: 0, height: 2},
    shadowOpacity: 0.12,
    shadowRadius: 12,
    elevation: 6,
  },
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(8)},
  headline: {flex: 1, fontSize: ms(14), lineHeight: ms(20), fontWeight: '600'},
  // A full target for a finger around the cross, without making the row higher.
  close: {margin: -12},
  offer: {flex: 1, gap: ms(6)},
  line: {fontSize: ms(14), lineHeight: ms(20)},
  strong: {fontWeight: '700'},
  countdown: {flexDirection: 'row', alignItems: 'center', gap: ms(4)},
  countdownLabel: {fontSize: ms(12), lineHeight: ms(18)},
  digits: {
    minWidth: ms(22),
    paddingHorizontal: ms(3),
    borderRadius: ms(4),
    backgroundColor: 'rgba(252, 131, 188, 0.1)',
    textAlign: 'center',
    fontSize: ms(12),
    lineHeight: ms(18),
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
  },
  colon: {color: palette.pink, fontSize: ms(12), lineHeight: ms(18)},
  cta: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    paddingLeft: ms(12),
    paddingRight: ms(8),
    borderRadius: ms(8),
  },
  ctaText: {color: palette.white, fontSize: ms(14), lineHeight: ms(20), fontWeight: '600'},
  pointer: {
    position: 'absolute',
    bottom: ms(-8),
    width: 0,
    height: 0,
    borderLeftWidth: ms(8),
    borderRightWidth: ms(8),
    borderTopWidth: ms(8),
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
    pointerEvents: 'none',
  },
});
