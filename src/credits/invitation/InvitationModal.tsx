import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {getEnvVar} from '@/core/env';
import {normalizeWebDomain} from '@/core/webSite';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {CODE_QUERY_KEY} from '@/state/credits/linkedCode';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {copyAndTell} from '@/ui/copyAndTell';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Copy, DoubleFishCoin, FishCoin, Gift, UserStar, type Icon} from '@/ui/icons';
import {BareDialog} from '@/ui/layers/BareDialog';
import {DialogTitle} from '@/ui/layers/DialogTitle';
import {openAndTell} from '@/ui/openAndTell';
import {EmptyState} from '@/ui/states/EmptyState';
import {palette} from '@/ui/tokens';
import {RedeemPanel} from './RedeemPanel';
import {useRedemption} from './useRedemption';

// A link without a code would reward nobody.
const linkOf = (code: string) =>
  code &&
  `${normalizeWebDomain(getEnvVar('EXPO_PUBLIC_DOMAIN'))}/login?${CODE_QUERY_KEY}=${encodeURIComponent(code)}`;

/** Invites friends. Stays mounted while closed, since it also redeems the code of an invitation link. */
export function InvitationModal({isOpen, onClose}: {isOpen: boolean; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const record = useCreditContext(credits => credits.personalInvitationCode);
  const phase = useCreditContext(credits => credits.codePhase);
  const refreshCode = useCreditContext(credits => credits.refreshPersonalInvitationCode);
  const redemption = useRedemption();
  const code = record?.code ?? '';
  const isBound = record?.is_bound_invitation_code === true;
  const plain = [styles.text, {color: Colors.TEXT_1}];

  return (
    <BareDialog label="邀请好友" visible={isOpen} onClose={onClose} glass width={isBound ? 616 : 900}>
      <View style={styles.content}>
        <DialogTitle onClose={onClose}>叫上外贸搭子，一起赚小鱼干</DialogTitle>
        <View style={styles.columns}>
          <View style={styles.left}>
            <View style={[styles.rewards, {backgroundColor: Colors.BRAND_10}]}>
              <RewardLine Mark={Gift} Coin={FishCoin} coinSize={14} points={100}>
                邀请好友注册，你和你的好友都可获得
              </RewardLine>
              <RewardLine Mark={UserStar} Coin={DoubleFishCoin} coinSize={16} points={400}>
                如果你的好友在 <Text style={styles.bold}>30 天</Text> 内购买会员，你将获得
              </RewardLine>
            </View>
            {record ? (
              <>
                <CopyField label="使用你的专属邀请链接邀请用户" name="邀请链接" value={linkOf(code)} />
                <CopyField label="或者，让已经注册的用户填写你的专属邀请码" name="邀请码" value={code} />
              </>
            ) : (
              <EmptyState phase={phase} text="" onRetry={refreshCode} />
            )}
            <GeneralPressable
              role="link"
              hoverType="opacity"
              onPress={() => void openAndTell(getEnvVar('EXPO_PUBLIC_INVITATION_WIKI_URL', ''))}
              style={styles.rules}
            >
              <Text style={[plain, {color: Colors.TEXT_2}]}>活动说明与规则 ›</Text>
            </GeneralPressable>
          </View>
          {!isBound && <RedeemPanel {...redemption} />}
        </View>
      </View>
    </BareDialog>
  );
}

interface RewardLineProps {
  Mark: Icon;
  Coin: Icon;
  coinSize: number;
  points: number;
}

function RewardLine({Mark, Coin, coinSize, points, children}: PropsWithChildren<RewardLineProps>) {
  const {Colors} = useThemeContext();
  const plain = [styles.text, {color: Colors.TEXT_1}];
  return (
    <View style={styles.reward}>
      <View style={styles.mark}>
        <Mark size={18} color={Colors.BRAND_1} />
      </View>
      <View style={styles.sentence}>
        <Text style={plain}>{children}</Text>
        <View style={styles.amount}>
          <Coin size={coinSize} />
          <Text style={[styles.text, styles.bold, {color: Colors.BRAND_1}]}>{points}</Text>
          <Text style={plain}>小鱼干</Text>
        </View>
      </View>
    </View>
  );
}

function CopyField({label, name, value}: {label: string; name: string; value: string}) {
  const {Colors} = useThemeContext();
  const plain = [styles.text, {color: Colors.TEXT_1}];

  return (
    <View style={styles.field}>
      <Text style={[plain, styles.bold]}>{label}</Text>
      <View style={[styles.value, {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1}]}>
        <Text selectable numberOfLines={1} style={[plain, styles.fill]}>
          {value}
        </Text>
        <GeneralPressable
          aria-label={`复制${name}`}
          hoverType="opacity"
          onPress={() => void copyAndTell(value, `复制${name}失败:`)}
          style={[styles.copy, {backgroundColor: Colors.BRAND_1}]}
        >
          <Copy size={16} color={palette.white} />
          <Text style={[styles.text, styles.onBrand]}>复制</Text>
        </GeneralPressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: {padding: 24, gap: 20},
  columns: {flexDirection: 'row', gap: 24},
  left: {flex: 1, gap: 20},
  rewards: {padding: 16, gap: 10, borderRadius: 12},
  reward: {flexDirection: 'row', gap: 6},
  mark: {height: 22, justifyContent: 'center'},
  sentence: {flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 4},
  amount: {flexDirection: 'row', alignItems: 'center', gap: 4},
  text: {fontSize: 14, lineHeight: 22},
  bold: {fontWeight: '600'},
  field: {gap: 8},
  value: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 5,
    paddingLeft: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  fill: {flex: 1},
  copy: {
    height: 34,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 12,
    borderRadius: 8,
  },
  onBrand: {color: palette.white, fontWeight: '500'},
  rules: {alignSelf: 'flex-start'},
});
