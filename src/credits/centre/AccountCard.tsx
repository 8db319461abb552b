import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {getFirstCharacter} from '@/core/text';
import {formatUtcToLocal} from '@/core/time';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {membershipEndOf, TIER_LABELS, tierOf} from '@/state/credits/membership';
import {formatBalance} from '@/state/credits/points';
import {spendableOf} from '@/state/credits/spendable';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GradientText} from '@/ui/GradientText';
import {FishCoin, UnlimitedFishCoinShining} from '@/ui/icons';
import {Avatar} from '@/ui/pictures/Avatar';
import {palette} from '@/ui/tokens';
import {CreditDetailModal} from '../CreditDetailModal';
import {CreditSubscriptionModal} from '../CreditSubscriptionModal';
import {MoreLink} from '../MoreLink';
import {BASIC, PREMIUM, STANDARD} from '../plans/plans';

/** Who is buying, what he has, and the ways to his ledger and his contract. */
export function AccountCard() {
  const {Colors} = useThemeContext();
  const nickname = useNavigationContext(workspace => workspace.userInfo?.nickname);
  const avatar = useNavigationContext(workspace => workspace.avatarBlobUrl);
  const account = useCreditContext(credits => credits.account);
  const points = useCreditContext(spendableOf);
  const subscription = useCreditContext(credits => credits.wechatSubscription);
  const [dialog, setDialog] = useState<'ledger' | 'contract'>();
  const closeDialog = () => setDialog(undefined);

  const tier = tierOf(account);
  const plan = [BASIC, STANDARD, PREMIUM].find(other => other.tier === tier);
  const badge = plan
    ? {backgroundColor: Colors[plan.color], color: palette.white}
    : {backgroundColor: Colors.BG_3, color: Colors.TEXT_3};
  const expiry = membershipEndOf(account);

  return (
    <View style={[styles.card, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
      <Avatar size={36} picture={avatar} letter={getFirstCharacter(nickname)} letterSize={16} />
      <View style={styles.who}>
        <View style={styles.line}>
          <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
            {nickname}
          </Text>
          {account && (
            <Text style={[styles.badge, badge]}>{account.member_expired ? '非会员' : TIER_LABELS[tier]}</Text>
          )}
        </View>
        <View style={styles.notes}>
          {expiry && (
            <Text style={[styles.note, {color: Colors.TEXT_2}]}>{`${formatUtcToLocal(expiry)}过期`}</Text>
          )}
          {subscription && <MoreLink text="订阅管理" onPress={() => setDialog('contract')} />}
        </View>
      </View>
      <View style={styles.balance}>
        <View style={styles.line}>
          {points === Infinity ? (
            <>
              <UnlimitedFishCoinShining />
              <GradientText style={styles.unlimited}>不限量</GradientText>
            </>
          ) : (
            <>
              <FishCoin size={16} />
              <Text style={[styles.points, {color: Colors.BRAND_1}]}>{formatBalance(points)}</Text>
            </>
          )}
        </View>
        <MoreLink text="积分详情" onPress={() => setDialog('ledger')} />
      </View>
      <CreditDetailModal isOpen={dialog === 'ledger'} onClose={closeDialog} />
      <CreditSubscriptionModal
        isOpen={dialog === 'contract'}
        onClose={closeDialog}
        subscription={subscription}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: 16,
  },
  who: {flex: 1, gap: 2},
  line: {minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: 6},
  name: {flexShrink: 1, fontSize: 16, lineHeight: 22, fontWeight: '600'},
  badge: {
    flexShrink: 0,
    paddingHorizontal: 6,
    borderRadius: 6,
    fontSize: 11,
    lineHeight: 18,
    fontWeight: '600',
  },
  notes: {flexDirection: 'row', flexWrap: 'wrap', columnGap: 12},
  note: {fontSize: 12, lineHeight: 18},
  balance: {alignItems: 'flex-end', gap: 2},
  points: {fontSize: 24, lineHeight: 28, fontWeight: '800', fontVariant: ['tabular-nums']},
  unlimited: {fontSize: 18, lineHeight: 28, fontWeight: '800'},
});
