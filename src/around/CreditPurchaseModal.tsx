import {StyleSheet, Text, View} from 'react-native';
import {Till} from '@/credits/payment/Till';
import {openTill} from '@/credits/payment/tillStore';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {formatPoints, formatPrice} from '@/state/credits/points';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {FishCoin} from '@/ui/icons';
import {BareDialog} from '@/ui/layers/BareDialog';
import {DialogTitle} from '@/ui/layers/DialogTitle';

/** Every package of points that is for sale. */
export function CreditPurchaseModal({isOpen, onClose}: {isOpen: boolean; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const packages = useCreditContext(credits => credits.creditPackageList);

  return (
    <>
      <BareDialog label="小鱼干购买" visible={isOpen} onClose={onClose} glass width={506} maxWidth="100%">
        <View style={styles.content}>
          <DialogTitle onClose={onClose}>小鱼干购买</DialogTitle>
          <View style={styles.grid}>
            {packages.map(({package_code, package_points, package_price}) => (
              <GeneralPressable
                key={package_code}
                onPress={() =>
                  openTill({
                    packageType: 'points',
                    amount: package_price,
                    packageCode: package_code,
                    onPaid: onClose,
                  })
                }
                style={[styles.tile, {borderColor: Colors.BORDER_1, backgroundColor: Colors.BG_1}]}
              >
                <View style={styles.line}>
                  <FishCoin size={20} />
                  <Text style={[styles.points, {color: Colors.BRAND_1}]}>{formatPoints(package_points)}</Text>
                </View>
                <Text style={[styles.price, {color: Colors.TEXT_1}]}>¥{formatPrice(package_price)}</Text>
              </GeneralPressable>
            ))}
          </View>
          <Text style={[styles.note, {color: Colors.TEXT_2}]}>
            温馨提示：小鱼干不可兑换会员，不可转赠，也不可提现；小鱼干充值后长期有效，不支持退款或反向兑换为人民币
          </Text>
        </View>
      </BareDialog>
      <Till />
    </>
  );
}

const styles = StyleSheet.create({
  content: {padding: 20, gap: 16},
  grid: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8},
  tile: {width: 150, paddingVertical: 16, gap: 4, alignItems: 'center', borderWidth: 1, borderRadius: 12},
  line: {flexDirection: 'row', alignItems: 'center', gap: 4},
  points: {fontSize: 20, lineHeight: 28, fontWeight: '700'},
  price: {fontSize: 14, lineHeight: 20},
  note: {fontSize: 12, lineHeight: 18},
});
