import {useEffect, useEffectEvent, useState} from 'react';
import {ActivityIndicator, StyleSheet, useWindowDimensions, View} from 'react-native';
import {carrierLogin} from '@/device/vendor/carrierLogin';
import type {CarrierLoginEvents, CarrierPageLook} from '@/device/vendor/carrierLogin.types';
import {showDialog} from '@/device/dialog';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {CARRIER_FAILURES} from './carrierFailures';
import {getCarrierPageLook, getCarrierParameters, OTHER_PHONE_BUTTON} from './carrierPage';

const SIGNED_IN = 6000;
const CANCELLED = 6002;

interface JVerificationLoginProps {
  onSuccess: (token: string) => void;
  /** One tap will not do: the form has to. */
  onFallback: () => void;
  onCancel: () => void;
  onError?: (message: string) => void;
}

/** Offers the phone's own number through the carrier's page, and waits behind it for the outcome. */
export function JVerificationLogin(props: JVerificationLoginProps) {
  const {Colors} = useThemeContext();
  const {width} = useWindowDimensions();
  const {top} = useInsets();
  const [look] = useState(() => getCarrierPageLook(width, top));

  // The service's events may come long after the drawing whose callbacks they would have kept.
  const takeOutcome = useEffectEvent((event: CarrierLoginEvents['LoginEvent']) => settle(event, props));
  const fallBack = useEffectEvent(props.onFallback);

  useEffect(() => {
    console.log('[JVerification] 组件挂载，注册监听器');
    carrierLogin.setDebugMode(true);
    const stops = [
      carrierLogin.listen('LoginEvent', event => takeOutcome(event)),
      carrierLogin.listen('UncheckBoxCallBack', event => {
        console.log('[JVerification] 未选中隐私协议框', event);
        showDialog('提示', '请先阅读并同意隐私协议');
      }),
      carrierLogin.listen('ClickWidgetEvent', ({eventId}) => {
        console.log('[JVerification] 自定义控件点击:', eventId);
        if (eventId !== OTHER_PHONE_BUTTON) return;
        console.log('[JVerification] 用户选择其他手机号登录');
        fallBack();
        carrierLogin.dismissLoginAuthActivity();
      }),
    ];
    let isLeft = false;
    void offerOneTap(look, () => isLeft).then(isFormNeeded => {
      if (isFormNeeded) fallBack();
    });
    return () => {
      console.log('[JVerification] 组件卸载，移除所有监听器');
      isLeft = true;
      stops.forEach(stop => stop());
    };
  }, [look]);

  return (
    <View style={styles.page}>
      <ActivityIndicator size="large" color={Colors.BRAND_1} accessibilityLabel="正在准备一键登录" />
    </View>
  );
}

/** Opens the service's page where this phone and network allow it. True when the form has to do instead. */
async function offerOneTap(look: CarrierPageLook, isLeft: () => boolean): Promise<boolean> {
  try {
    await new Promise<void>(resolve => carrierLogin.init(getCarrierParameters(), () => resolve()));
    const isStarted = await answerOf(answer => carrierLogin.isInitSuccess(answer));
    if (!isStarted) {
      console.log('[JVerification] 初始化失败，使用传统登录方式');
      return true;
    }
    const isPossible = await answerOf(answer => carrierLogin.checkVerifyEnable(true, answer));
    if (!isPossible) {
      console.log('[JVerification] 网络环境不支持一键登录，使用传统登录方式');
      return true;
    }
    // Whoever went back meanwhile would find the page over another screen, with nobody to hear its outcome.
    if (isLeft()) return false;
    carrierLogin.setCustomUIWithConfig(look, []);
    carrierLogin.loginAuth(true, 2000, () => undefined);
    return false;
  } catch (failure) {
    console.error('[JVerification] 初始化或登录过程出错:', failure);
    return true;
  }
}

const answerOf = (ask: (answer: (result: {enable: boolean}) => void) => void) =>
  new Promise<boolean>(resolve => ask(({enable}) => resolve(enable)));

function settle(
  {code, content = '', message}: CarrierLoginEvents['LoginEvent'],
  {onSuccess, onFallback, onCancel, onError}: JVerificationLoginProps,
) {
  // Never the whole event: with a success it carries the login token.
  console.log('[JVerification] LoginListener:', code, message);
  const failure = CARRIER_FAILURES[code];
  if (code === SIGNED_IN) onSuccess(content);
  else if (code === CANCELLED) {
    console.log('[JVerification] 用户取消登录');
    onCancel();
  } else if (failure) {
    console.warn(`[JVerification] 登录失败 [${code}]:`, failure);
    onError?.(failure);
    onFallback();
  } else console.warn(`[JVerification] 收到未知响应码 [${code}]:`, message || '无消息');
}

const styles = StyleSheet.create({
  page: {flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: palette.bg_1},
});
