import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useLoginContext} from '@/state/login/LoginProvider';
import {mustBindPhone} from '@/state/login/phoneBinding';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {useQuietMoment} from '@/ui/layers/useQuietMoment';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {useInsets} from '@/ui/useInsets';
import type {MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsInFront} from '@/navigation/useIsInFront';
import {DESTINATIONS, type Destination} from '@/navigation/destinations';
import {useGoTo} from '@/navigation/useGoTo';
import {useSignOut} from '@/state/login/useSignOut';
import {palette} from '@/ui/tokens';

/** Stops an account without a phone number on every visit, until it binds one, signs out or is deleted. */
export function PhoneBindingNotice({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const isInFront = useIsInFront();
  const userInfo = useNavigationContext(workspace => workspace.userInfo);
  const setLoginMethod = useLoginContext(login => login.setLoginMethod);
  const signOut = useSignOut();
  const goTo = useGoTo(navigation);
  // Set on the way out. Who comes back without a number is stopped again.
  const [isLeaving, setIsLeaving] = useState(false);
  const [lastVisit, setLastVisit] = useState({isInFront, userInfo});
  if (lastVisit.isInFront !== isInFront || lastVisit.userInfo !== userInfo) {
    setLastVisit({isInFront, userInfo});
    setIsLeaving(false);
  }

  const isShown = useQuietMoment(mustBindPhone(userInfo) && isInFront && !isLeaving);

  function leaveFor(destination: Destination) {
    setIsLeaving(true);
    // Once the notice is gone: it would take the keyboard back from the next screen's field.
    setTimeout(() => goTo(destination));
  }

  const handleGoToBind = () => {
    setLoginMethod('bind-phone');
    leaveFor(DESTINATIONS.loginForm);
  };

  const handleExit = async () => setIsLeaving(await signOut());

  return (
    <ModalLayer visible={isShown} animationType={isLeaving ? 'none' : 'slide'} label="账号升级通知">
      <View style={styles.backdrop}>
        <View style={[styles.panel, {paddingBottom: Math.max(bottom, 44)}]}>
          <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
            账号升级通知
          </Text>
          <Text style={[styles.text, {color: Colors.TEXT_1}]}>
            为保障您的账号安全与使用权益，我们已全面升级为手机号登录体系。请绑定手机号后继续使用App。
          </Text>
          <NextStepButton text="绑定手机号" onPress={handleGoToBind} />
          <NextStepButton
            text="账号与安全"
            backgroundColor={palette.bg_1}
            textColor={Colors.TEXT_1}
            borderColor={Colors.BORDER_1}
            onPress={() => leaveFor(DESTINATIONS.accountSecurity)}
          />
          <NextStepButton
            text="退出登录"
            backgroundColor={palette.bg_1}
            textColor={Colors.RED_DARK}
            borderColor={Colors.RED_DARK}
            onPress={handleExit}
          />
        </View>
      </View>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  backdrop: {flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(0, 0, 0, 0.5)'},
  panel: {
    gap: 16,
    paddingTop: 24,
    paddingHorizontal: 16,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    backgroundColor: palette.bg_1,
  },
  title: {fontSize: 18, lineHeight: 26, fontWeight: 'bold', textAlign: 'center'},
  text: {fontSize: 16, lineHeight: 24},
});
