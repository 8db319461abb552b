import {useState} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {STICKY_FOOT} from '@/device/views/stickyFoot';
import {formatPoints, formatPrice} from '@/state/credits/points';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ArrowRightMd, TripleFishCoin} from '@/ui/icons';
import {EdgeButton} from './EdgeButton';
import {PlanBadge, PlanBenefits, PointsLine, SubscribeButton} from './planParts';
import {PREMIUM, STANDARD, type PlanOffer} from './plans';
import {useEdgeScroll} from './useEdgeScroll';

const CHIP_WIDTH = 174;
const CHIP_GAP = 12;

interface PlanPickerProps {
  offers: readonly PlanOffer[];
  onPurchase: (offer: PlanOffer) => unknown;
}

/** For a narrow screen: a chip for each plan, and below them what the chosen one gives. */
export function PlanPicker({offers, onPurchase}: PlanPickerProps) {
  const {Colors} = useThemeContext();
  const [chosenTier, setChosenTier] = useState(PREMIUM.tier);
  const chosen = offers.find(({tier}) => tier === chosenTier);
  const {scroller, scrollProps, isOverflowing, edgeButton} = useEdgeScroll();

  function choose(offer: PlanOffer, place: number) {
    setChosenTier(offer.tier);
    // Towards the middle, where both neighbours show.
    scroller.current?.scrollTo({x: Math.max((place - 0.5) * (CHIP_WIDTH + CHIP_GAP), 0)});
  }

  return (
    <View style={[styles.sheet, {backgroundColor: Colors.BG_1}]}>
      <View style={styles.strip}>
        <ScrollView
          ref={scroller}
          {...scrollProps}
          role="radiogroup"
          aria-label="会员套餐"
          contentContainerStyle={styles.chips}
        >
          {offers.map((offer, place) => (
            <PlanChip
              key={offer.tier}
              offer={offer}
              isChosen={offer === chosen}
              onPress={() => choose(offer, place)}
            />
          ))}
        </ScrollView>
        {/* Two chips fill a phone's screen, so that nothing else would tell of the third. */}
        {isOverflowing && <EdgeButton {...edgeButton} size={22} inset={2} />}
      </View>
      {chosen && (
        <View style={styles.benefits}>
          <PlanBenefits offer={chosen} Arrow={ArrowRightMd} />
          {chosen.dueNow !== undefined && (
            <View style={[styles.foot, STICKY_FOOT, {backgroundColor: Colors.BG_1}]}>
              <SubscribeButton
                offer={chosen}
                buyLabel={chosen.tier === STANDARD.tier ? '立即体验' : undefined}
                decimals={2}
                onPress={() => onPurchase(chosen)}
              />
            </View>
          )}
        </View>
      )}
    </View>
  );
}

function PlanChip({offer, isChosen, onPress}: {offer: PlanOffer; isChosen: boolean; onPress: () => void}) {
  const {Colors} = useThemeContext();
  const {price, listPrice, regularPrice, unit} = offer;
  const color = Colors[offer.color];
  const points = offer.packageInfo?.member_points;
  const quiet = [styles.small, {color: Colors.TEXT_2}];
  return (
    <GeneralPressable
      role="radio"
      aria-checked={isChosen}
      onPress={onPress}
      style={[styles.chip, isChosen && styles.chosen, {borderColor: color}]}
    >
      <PlanBadge title={offer.title} background={color} />
      <View style={styles.prices}>
        {price !== undefined && (
          <Text numberOfLines={1} style={[styles.price, {color: Colors.TEXT_1}]}>
            ¥<Text style={styles.amount}>{formatPrice(price, 1)}</Text>
            <Text style={styles.unit}> {unit}</Text>
          </Text>
        )}
        {offer.hasFirstMonthPrice && <Text style={quiet}>{`次月起 ¥ ${formatPrice(regularPrice, 1)}`}</Text>}
        {offer.isReduced && (
          <Text style={[quiet, styles.struck]}>{`¥ ${formatPrice(listPrice, 0)}${unit}`}</Text>
        )}
      </View>
      <PointsLine>
        <TripleFishCoin size={14} color={color} />
        <Text style={[styles.points, {color}]}>{typeof points === 'number' && formatPoints(points)}</Text>
        <Text style={quiet}>小鱼干</Text>
      </PointsLine>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  sheet: {alignSelf: 'stretch', flexGrow: 1, borderTopLeftRadius: 24, borderTopRightRadius: 24},
  strip: {justifyContent: 'center'},
  chips: {padding: 16, gap: CHIP_GAP},
  chip: {width: CHIP_WIDTH, padding: 13, gap: 8, borderWidth: 1, borderRadius: 16, opacity: 0.5},
  chosen: {width: 178, padding: 12, borderWidth: 2, opacity: 1},
  prices: {flexGrow: 1},
  price: {fontSize: 16, lineHeight: 34, fontWeight: '700'},
  amount: {fontSize: 26},
  unit: {fontSize: 13, fontWeight: '400'},
  small: {fontSize: 12, lineHeight: 18},
  struck: {textDecorationLine: 'line-through'},
  points: {fontSize: 14, lineHeight: 18, fontWeight: '700'},
  benefits: {flexGrow: 1, paddingHorizontal: 16, paddingBottom: 8, gap: 12},
  foot: {marginTop: 'auto', paddingTop: 8, paddingBottom: 16},
});
