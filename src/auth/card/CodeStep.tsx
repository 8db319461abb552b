import {StyleSheet, Text, View} from 'react-native';
import {useLoginContext} from '@/state/login/LoginProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {CodeEntry} from '../CodeEntry';

/** The card's second step: the six digits that were sent. */
export function CodeStep() {
  const {Colors} = useThemeContext();
  const isPhone = useLoginContext(login => login.loginMethod === 'phone');
  const handleLogin = useLoginContext(login => login.handleLogin);
  const leaveScreen = useLoginContext(login => login.leaveScreen);
  const setStep = useLoginContext(login => login.setDesktopLoginStep);
  const {email, phone} = useLoginContext(login => login.loginForm);
  const changeLoginForm = useLoginContext(login => login.changeLoginForm);

  function handleDesktopBackToEmailPhone() {
    leaveScreen();
    setStep('emailPhone');
    // The address stays in its field, where it can be corrected.
    changeLoginForm({email, phone});
  }

  return (
    <View style={styles.step}>
      <GeneralPressable onPress={handleDesktopBackToEmailPhone} style={styles.back}>
        <LeftReturn size={20} />
        <Text style={[styles.backText, {color: Colors.TEXT_1}]}>
          {isPhone ? '返回修改手机号' : '返回修改邮箱'}
        </Text>
      </GeneralPressable>
      <CodeEntry contactSize={20} onComplete={code => void handleLogin(code)} />
    </View>
  );
}

const styles = StyleSheet.create({
  step: {gap: 20},
  back: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 36,
    marginLeft: -8,
    marginBottom: 20,
    paddingLeft: 6,
    paddingRight: 12,
    borderRadius: 10,
  },
  backText: {fontSize: 14, lineHeight: 20, fontWeight: '500'},
});
