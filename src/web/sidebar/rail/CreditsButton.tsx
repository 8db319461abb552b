import {StyleSheet, Text} from 'react-native';
import {ROUTES} from '@/core/constants';
import {useMembershipCentre} from '@/credits/useMembershipCentre';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {formatBalance} from '@/state/credits/points';
import {spendableOf} from '@/state/credits/spendable';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {GradientText} from '@/ui/GradientText';
import {FishCoin, UnlimitedFishCoinShining} from '@/ui/icons';
import {isOnHisOwn, isTeamAdmin} from '@/state/workspace/roles';

/** The points that are left. Leads to the team's points, to the ledger, or to the place where more are bought. */
export function CreditsButton({onShowLedger}: {onShowLedger: () => void}) {
  const {Colors} = useThemeContext();
  const isAdmin = useNavigationContext(isTeamAdmin);
  const buysHimself = useNavigationContext(isOnHisOwn);
  const points = useCreditContext(spendableOf);
  const isUnlimited = points === Infinity;
  const navigate = useSimpleNavigation(router => router.navigate);
  const openMembershipCentre = useMembershipCentre();

  function open() {
    if (isAdmin) navigate(ROUTES.TEAM_POINTS);
    else if (buysHimself) openMembershipCentre();
    else onShowLedger();
  }

  return (
    <GeneralPressable
      aria-label={`剩余小鱼干 ${points === undefined ? '未知' : formatBalance(points)}`}
      onPress={open}
      style={[
        styles.box,
        {borderColor: Colors.BRAND_6, backgroundColor: isUnlimited ? Colors.BG_1 : Colors.BRAND_10},
      ]}
    >
      {isUnlimited ? <UnlimitedFishCoinShining /> : <FishCoin size={16} />}
      {isUnlimited ? (
        <GradientText style={styles.points}>不限量</GradientText>
      ) : (
        <Text numberOfLines={1} style={[styles.points, {color: Colors.BRAND_1}]}>
          {formatBalance(points)}
        </Text>
      )}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  box: {
    height: 48,
    margin: 4,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    borderWidth: 1,
    borderRadius: 12,
  },
  points: {maxWidth: '100%', fontSize: 10, lineHeight: 14, fontWeight: '700', fontVariant: ['tabular-nums']},
});
