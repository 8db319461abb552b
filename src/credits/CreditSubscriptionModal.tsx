import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {WECHAT_SUBSCRIPTION_STATUS_LABEL, type MemberPackage, type WechatSubscription} from '@/api/credits';
import {refusalText} from '@/core/request/failureText';
import {formatUtcToLocal} from '@/core/time';
import {showToast} from '@/core/toast';
import {useCreditContext} from '@/state/credits/CreditProvider';
import type {CreditState} from '@/state/credits/creditStore';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ContentDialog} from '@/ui/layers/ContentDialog';
import {useIsCompact} from '@/ui/useIsCompact';

interface CreditSubscriptionModalProps {
  isOpen: boolean;
  onClose: () => void;
  subscription: WechatSubscription | null;
}

/** The package that the contract renews. There may be none among those on sale. */
export const packageOf = ({purchasableVipInfo, wechatSubscription}: CreditState): MemberPackage | undefined =>
  Object.values(purchasableVipInfo).find(({id}) => id === wechatSubscription?.member_package_id);

/** The contract by which a membership renews itself, and the way to end that. */
export function CreditSubscriptionModal({isOpen, onClose, subscription}: CreditSubscriptionModalProps) {
  const isSheet = useIsCompact();
  const memberPackage = useCreditContext(packageOf);
  const cancelSubscription = useCreditContext(credits => credits.cancelWechatSubscription);
  const [step, setStep] = useState<'reading' | 'asking' | 'cancelling'>('reading');
  const isCancelling = step === 'cancelling';

  async function cancel() {
    setStep('cancelling');
    const {success, error} = await cancelSubscription();
    if (success) showToast('成功取消自动续费', 'success');
    else showToast(refusalText(error, '取消自动续费失败'), 'error');
    setStep(success ? 'reading' : 'asking');
  }

  return (
    <>
      <ContentDialog visible={isOpen} onClose={onClose} title="订阅管理" fromBottom={isSheet} width={480}>
        {subscription && (
          <SubscriptionCard
            subscription={subscription}
            memberPackage={memberPackage}
            onCancelPress={() => setStep('asking')}
          />
        )}
      </ContentDialog>
      <GeneralModal
        visible={isOpen && step !== 'reading'}
        onClose={() => !isCancelling && setStep('reading')}
        closable={!isCancelling}
        type="confirm"
        title="取消订阅"
        description="取消后将不再自动续费，当前会员权益到期前仍可使用。确定取消吗？"
        confirmText={isCancelling ? '处理中...' : '确认取消'}
        onConfirm={cancel}
      />
    </>
  );
}

const CONTRACT_NAMES = ['免费版', '基础版', '体验版', '无限畅享版'];

export function titleOf(memberPackage: MemberPackage | undefined): string {
  const type = memberPackage?.member_type;
  return (
    memberPackage?.title ||
    (typeof type === 'number' ? `${CONTRACT_NAMES[type] ?? '会员'}-连续包月` : '连续包月')
  );
}

interface SubscriptionCardProps {
  subscription: WechatSubscription;
  memberPackage: MemberPackage | undefined;
  onCancelPress: () => void;
}

function SubscriptionCard({subscription, memberPackage, onCancelPress}: SubscriptionCardProps) {
  const {Colors} = useThemeContext();
  const {status, next_deduct_at, signed_at, created_at, contract_code} = subscription;
  // Only then anything is taken, though the others may keep a date.
  const isSigned = status === 'SIGNED';
  const price = memberPackage?.member_price;
  const rows = [
    ['下次续费', isSigned && next_deduct_at ? formatUtcToLocal(next_deduct_at, 'yyyy/mm/dd') : '-'],
    ['下次续费', isSigned && typeof price === 'number' ? `${price}元` : '-'],
    ['订阅时间', formatUtcToLocal(signed_at || created_at, 'yyyy/mm/dd hh:MM:ss')],
    ['订单号', contract_code],
  ];
  const badge = isSigned
    ? {backgroundColor: Colors.BRAND_10, color: Colors.BRAND_1}
    : {backgroundColor: Colors.BG_3, color: Colors.TEXT_3};

  return (
    <View style={[styles.card, {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1}]}>
      <View style={styles.head}>
        <Text numberOfLines={1} style={[styles.title, {color: Colors.TEXT_1}]}>
          {titleOf(memberPackage)}
        </Text>
        <Text style={[styles.badge, badge]}>{WECHAT_SUBSCRIPTION_STATUS_LABEL[status]}</Text>
        {isSigned && (
          <GeneralPressable hitSlop={8} onPress={onCancelPress} style={styles.cancel}>
            <Text style={[styles.text, {color: Colors.TEXT_2}]}>取消订阅</Text>
          </GeneralPressable>
        )}
      </View>
      {rows.map(([label, value], place) => (
        <View key={place} style={styles.row}>
          <Text style={[styles.text, styles.label, {color: Colors.TEXT_2}]}>{label}</Text>
          <Text selectable style={[styles.text, styles.value, {color: Colors.TEXT_1}]}>
            {value}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {padding: 16, gap: 10, borderWidth: 1, borderRadius: 12},
  head: {flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 4},
  title: {flexShrink: 1, fontSize: 16, lineHeight: 24, fontWeight: '600'},
  badge: {
    minWidth: 24,
    height: 20,
    flexShrink: 0,
    paddingHorizontal: 6,
    borderRadius: 6,
    fontSize: 12,
    lineHeight: 20,
  },
  cancel: {marginLeft: 'auto', marginRight: -8, paddingHorizontal: 8, paddingVertical: 2, borderRadius: 6},
  row: {flexDirection: 'row'},
  text: {fontSize: 14, lineHeight: 20},
  label: {width: 120},
  value: {flex: 1},
});
