import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import {Image, StyleSheet, Text, View} from 'react-native';
import type {PointsPackage} from '@/api/credits';
import {getLocalImageSource} from '@/core/images';
import {formatPoints, formatPrice} from '@/state/credits/points';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {FishCoin} from '@/ui/icons';
import {palette} from '@/ui/tokens';
import {Coins} from '../Coins';
import {PlanBadge} from '../plans/planParts';

interface ExtraPackageProps {
  pointsPackage: PointsPackage;
  count: number;
  onCountChange: (count: number) => void;
  onPay: () => void;
}

/** More points without a plan: under the cards of a wide window. */
export function ExtraPackageRow(props: ExtraPackageProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.row, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
      <Image
        source={getLocalImageSource('credit/no_limit_3x.png')}
        accessible={false}
        style={styles.corner}
      />
      <View style={styles.about}>
        <PlanBadge title="加量包" background={Colors.BRAND_10} color={Colors.BRAND_1} />
        <UnitPrice pointsPackage={props.pointsPackage} />
      </View>
      <View style={styles.amounts}>
        <Amounts {...props} />
      </View>
      <PayButton {...props} isTall />
    </View>
  );
}

/** The same on a narrow screen, in place of the plans. */
export function ExtraPackageSheet(props: ExtraPackageProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.sheet, {backgroundColor: Colors.BG_1}]}>
      <PlanBadge title="加量包" background={Colors.BRAND_10} color={Colors.BRAND_1} />
      <UnitPrice pointsPackage={props.pointsPackage} isStacked />
      <View style={[styles.line, styles.spread]}>
        <Amounts {...props} />
      </View>
      <PayButton {...props} />
    </View>
  );
}

function UnitPrice({pointsPackage, isStacked}: {pointsPackage: PointsPackage; isStacked?: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <View style={!isStacked && styles.line}>
      <View style={styles.line}>
        <Text style={[styles.figure, {color: Colors.TEXT_1}]}>
          {`¥ ${formatPrice(pointsPackage.package_price, 0)} /`}
        </Text>
        <FishCoin size={20} />
        <Text style={[styles.figure, {color: Colors.BRAND_1}]}>
          {formatPoints(pointsPackage.package_points)}
        </Text>
      </View>
      <Text style={[styles.note, {color: Colors.TEXT_2}]}>小鱼干 · 2年内有效</Text>
    </View>
  );
}

function Amounts({pointsPackage, count, onCountChange}: ExtraPackageProps) {
  const {Colors} = useThemeContext();
  return (
    <>
      <View style={[styles.stepper, {backgroundColor: Colors.BG_3}]}>
        <IconButton
          size={40}
          aria-label="减少份数"
          onPress={() => onCountChange(Math.max(count - 1, 1))}
          style={styles.step}
        >
          <Minus size={16} color={count > 1 ? Colors.TEXT_1 : Colors.TEXT_3} />
        </IconButton>
        <Text aria-live="polite" style={[styles.count, {color: Colors.TEXT_1}]}>
          {count}
        </Text>
        <IconButton
          size={40}
          aria-label="增加份数"
          onPress={() => onCountChange(count + 1)}
          style={styles.step}
        >
          <Plus size={16} color={Colors.TEXT_1} />
        </IconButton>
      </View>
      <View style={styles.line}>
        <Coins fishType={['single', 'double'][count - 1] ?? 'triple'} size={22} />
        <Text style={[styles.total, {color: Colors.BRAND_1}]}>
          {formatPoints(count * pointsPackage.package_points)}
        </Text>
      </View>
    </>
  );
}

function PayButton({pointsPackage, count, onPay, isTall}: ExtraPackageProps & {isTall?: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      hoverType="opacity"
      onPress={onPay}
      style={[styles.pay, isTall ? styles.tall : styles.flat, {backgroundColor: Colors.BRAND_1}]}
    >
      <Text style={styles.payText}>{`¥ ${formatPrice(count * pointsPackage.package_price)}`}</Text>
      <Text style={styles.payText}>去支付</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 20, padding: 20, borderWidth: 1, borderRadius: 24},
  corner: {position: 'absolute', top: -18, left: -14, width: 44, height: 44},
  about: {flex: 1, gap: 8},
  amounts: {alignItems: 'center', gap: 6},
  sheet: {
    alignSelf: 'stretch',
    flexGrow: 1,
    padding: 16,
    gap: 20,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
  },
  line: {flexDirection: 'row', alignItems: 'center', gap: 6},
  spread: {justifyContent: 'space-between'},
  figure: {fontSize: 22, lineHeight: 30, fontWeight: '700'},
  note: {fontSize: 13, lineHeight: 20},
  stepper: {flexDirection: 'row', alignItems: 'center', borderRadius: 12},
  step: {borderRadius: 12},
  count: {minWidth: 32, fontSize: 16, lineHeight: 22, fontWeight: '600', textAlign: 'center'},
  total: {fontSize: 18, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums']},
  pay: {alignItems: 'center', paddingHorizontal: 20, borderRadius: 16},
  tall: {minWidth: 124, height: 70, justifyContent: 'center'},
  flat: {height: 48, flexDirection: 'row', justifyContent: 'space-between'},
  payText: {color: palette.white, fontSize: 16, lineHeight: 24, fontWeight: '700'},
});
