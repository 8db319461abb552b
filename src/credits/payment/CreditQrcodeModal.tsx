import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {EVEN_LINES} from '@/device/views/evenLines';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {formatPoints} from '@/state/credits/points';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {BareDialog} from '@/ui/layers/BareDialog';
import {QrPicture} from '@/ui/pictures/QrPicture';
import {DialogTitle} from '@/ui/layers/DialogTitle';
import {palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {PayTypeSwitch} from './PayTypeSwitch';
import {usePayment, type PaymentProps} from './usePayment';

interface CreditQrcodeModalProps extends PaymentProps {
  onClose: () => void;
  /** Shows the agreement over the dialog. Without it its page takes the place of all that is open. */
  onReadAgreement?: () => void;
}

const CODE_SIZE = 160;

/** The app's one place to pay. It never closes by itself: its host does, on `onSuccess` and `onError`. */
export function CreditQrcodeModal(props: CreditQrcodeModalProps) {
  const {isOpen, onClose, onReadAgreement} = props;
  const payment = usePayment(props);
  return (
    <BareDialog label="扫码支付" visible={isOpen} onClose={onClose} glass width={368} maxWidth="100%">
      <View style={styles.content}>
        {payment.isConfirming ? (
          <Confirmation onClose={onClose} />
        ) : (
          <Payment {...payment} onClose={onClose} onReadAgreement={onReadAgreement} />
        )}
      </View>
    </BareDialog>
  );
}

/** No sum: what is being paid may be another plan than the one that was pressed last. */
function Confirmation({onClose}: {onClose: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <>
      <DialogTitle onClose={onClose}>正在确认付款</DialogTitle>
      <View style={styles.body}>
        <View style={[styles.frame, {borderColor: Colors.BORDER_1, backgroundColor: Colors.BG_2}]}>
          <ActivityIndicator size="large" color={Colors.BRAND_1} />
        </View>
      </View>
      <Text aria-live="polite" style={[styles.hint, {color: Colors.TEXT_1}]}>
        {'您的付款正在确认中，请稍候\n请勿重复支付'}
      </Text>
    </>
  );
}

type PaymentViewProps = ReturnType<typeof usePayment> &
  Pick<CreditQrcodeModalProps, 'onClose' | 'onReadAgreement'>;

function Payment({onClose, onReadAgreement, ...payment}: PaymentViewProps) {
  const {Colors} = useThemeContext();
  const isInHand = useIsCompact();
  const {amount, renewalPrice, isNewPrice, isContract, payType, setPayType} = payment;
  const {hasAgreed, agree, order, trouble, tryAgain} = payment;
  const isCreating = hasAgreed && !order && !trouble;
  const payer = payType === 'wechat' ? '微信' : '支付宝';
  const agreement = <AgreementLink onPress={onReadAgreement} />;
  const note = [styles.note, {color: Colors.TEXT_2}];
  const hint = [styles.hint, {color: Colors.TEXT_1}];

  return (
    <>
      <DialogTitle onClose={onClose}>
        扫码支付 <Text style={{color: Colors.BRAND_1}}>{formatPoints(amount)}</Text> 元
      </DialogTitle>
      {isNewPrice && !order && (
        <Text role="alert" style={[styles.hint, {color: Colors.DISCOUNT_ORANGE}]}>
          价格已更新，请确认后再支付
        </Text>
      )}
      {isContract ? (
        <Text {...EVEN_LINES} style={hint}>
          {`次月起每月自动续费 ${formatPoints(renewalPrice)} 元\n扣款日期见“订阅管理”，可随时取消`}
        </Text>
      ) : (
        <PayTypeSwitch value={payType} onChange={setPayType} disabled={isCreating} />
      )}
      <View style={styles.body}>
        <View
          style={[
            styles.frame,
            {borderColor: Colors.BORDER_1, backgroundColor: order ? palette.white : Colors.BG_2},
          ]}
        >
          {order && <QrPicture text={order.payBody} size={CODE_SIZE} label="支付二维码" />}
          {isCreating && <ActivityIndicator size="large" color={Colors.BRAND_1} />}
          {trouble && <Text style={note}>{`${trouble}\n订单未生成，您没有被扣款`}</Text>}
          {!hasAgreed && (
            <Text style={note}>
              {'请先阅读并同意\n'}
              {agreement}
              {'\n后再进行支付'}
            </Text>
          )}
        </View>
        <View style={styles.below}>
          {order && <Text style={hint}>{`请使用${payer}扫码完成支付`}</Text>}
          {isCreating && <Text style={hint}>正在生成订单...</Text>}
          {(!hasAgreed || trouble) && (
            <NextStepButton
              text={trouble ? '重试' : '同意并支付'}
              textSize={14}
              borderRadius={12}
              paddingVertical={10}
              onPress={trouble ? tryAgain : agree}
            />
          )}
        </View>
      </View>
      {order && isInHand && (
        <Text
          {...EVEN_LINES}
          style={note}
        >{`在本机支付：长按二维码保存图片，再用${payer}“扫一扫”从相册中识别`}</Text>
      )}
      <Text style={note}>
        {hasAgreed && '您已阅读并同意'}
        {agreement}
      </Text>
    </>
  );
}

function AgreementLink({onPress}: {onPress?: () => void}) {
  const {Colors} = useThemeContext();
  const openPath = useSimpleNavigation(router => router.navigate);
  return (
    <Text
      role="link"
      onPress={onPress ?? (() => openPath(ROUTES.PAID_AGGREMENT))}
      style={{color: Colors.BRAND_1}}
    >
      《 “Tessaly” 付费服务协议 》
    </Text>
  );
}

const styles = StyleSheet.create({
  content: {padding: 24, gap: 20, alignItems: 'center'},
  // One size for all three steps, so that nothing moves under the finger or the camera.
  body: {width: CODE_SIZE + 18, gap: 12},
  frame: {
    height: CODE_SIZE + 18,
    borderWidth: 1,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  below: {height: 44, justifyContent: 'center'},
  hint: {fontSize: 14, lineHeight: 20, textAlign: 'center'},
  note: {fontSize: 12, lineHeight: 20, textAlign: 'center'},
});
