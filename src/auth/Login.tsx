import type {ReactNode} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {useCrossPlatformEvent} from '@/core/eventBus';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {BLANK_FORM} from '@/state/login/contact';
import {useLoginStore} from '@/state/login/LoginProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';
import {AgreedToTerms} from './AgreedToTerms';
import {GreetingComponent} from './GreetingComponent';
import {EnvelopeIcon, HandsetIcon} from './icons';
import {LinkedCodeNote} from './LinkedCodeNote';
import {useExpiryNotice} from './useExpiryNotice';

/** Where somebody without a session starts: a greeting and two ways in. */
export function Login({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const goTo = useGoTo(navigation);
  const login = useLoginStore();
  useExpiryNotice();

  // This screen lies under all of signing in, so it takes the others with it.
  useCrossPlatformEvent('session:shared', () => navigation?.reset({index: 0, routes: [{name: 'MainTabs'}]}));

  function handleMobileLoginButton(method: 'phone' | 'email') {
    const {loginForm, setLoginMethod, setLoginForm} = login.getState();
    setLoginMethod(method);
    // The number or address of a sign-in that was broken off is still in its field.
    setLoginForm({...BLANK_FORM, [method]: loginForm[method]});
    goTo(DESTINATIONS.loginForm);
  }

  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.content} alwaysBounceVertical={false}>
      <GreetingComponent />
      <View style={styles.ways}>
        <MethodButton
          text="手机号登录"
          icon={<HandsetIcon color={palette.white} />}
          colors={{text: palette.white, background: Colors.BRAND_1, border: Colors.BRAND_1}}
          onPress={() => handleMobileLoginButton('phone')}
        />
        <MethodButton
          text="邮箱登录"
          icon={<EnvelopeIcon color={Colors.TEXT_1} />}
          colors={{text: Colors.TEXT_1, background: palette.bg_1, border: Colors.BORDER_1}}
          onPress={() => handleMobileLoginButton('email')}
        />
      </View>
      <LinkedCodeNote />
      <AgreedToTerms center navigation={navigation} />
    </ScrollView>
  );
}

interface MethodButtonProps {
  text: string;
  icon: ReactNode;
  colors: {text: string; background: string; border: string};
  onPress: () => void;
}

function MethodButton({text, icon, colors, onPress}: MethodButtonProps) {
  return (
    <GeneralPressable
      hoverType="opacity"
      onPress={onPress}
      style={[styles.button, {backgroundColor: colors.background, borderColor: colors.border}]}
    >
      <View style={styles.icon}>{icon}</View>
      <Text style={[styles.buttonText, {color: colors.text}]}>{text}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  // The content stands in the middle, and scrolls where a small screen cannot hold it.
  content: {flexGrow: 1, justifyContent: 'center', padding: 32, gap: 40},
  ways: {gap: 16},
  button: {
    height: 48,
    borderRadius: 16,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  icon: {position: 'absolute', left: 16},
  buttonText: {fontSize: 16, lineHeight: 20, fontWeight: '600'},
});
