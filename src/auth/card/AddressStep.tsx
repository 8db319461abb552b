import type {ComponentType} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {LoginMethod} from '@/state/login/contact';
import {TERMS_TEXT} from '@/state/login/form';
import {useLoginContext} from '@/state/login/LoginProvider';
import {isWechatOffered} from '@/state/login/wechat';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {IconButton} from '@/ui/controls/IconButton';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {palette} from '@/ui/tokens';
import {AgreedToTerms} from '../AgreedToTerms';
import {EMAIL_FIELD, PHONE_FIELD} from '../contactFields';
import {EnvelopeIcon, HandsetIcon, WechatIcon} from '../icons';
import {useFigtree} from '../useFigtree';
import {useWechatLogin} from './useWechatLogin';

const TITLES: Partial<Record<LoginMethod, string>> = {phone: '手机号登录', email: '邮箱登录'};

/** The card's first step: where the code is to be sent, or another way in. */
export function AddressStep() {
  const {Colors} = useThemeContext();
  const login = useLoginContext();
  const handleWechatLogin = useWechatLogin();
  useFigtree();
  const {loginMethod, loginForm, setLoginMethod} = login;
  const isPhone = loginMethod === 'phone';
  const {field, ...input} = isPhone ? PHONE_FIELD : EMAIL_FIELD;
  const isBusy = login.isSendingOtp || login.isSigningIn;
  const isEmpty = !loginForm.email && !loginForm.phone;
  const isBlocked = isEmpty || !login.agreedToTerms || isBusy;

  function choose(method: 'phone' | 'email') {
    // What was wrong is said of the other field.
    login.setShowError(false);
    setLoginMethod(method);
  }

  async function goOn() {
    if (!isEmpty && !login.agreedToTerms) login.showFailure(TERMS_TEXT);
    if (isBlocked) return;
    const problem = await login.handleMobileNextStep();
    if (!problem) login.setDesktopLoginStep('otp');
  }

  return (
    <View>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        {TITLES[loginMethod]}
      </Text>
      <View style={styles.field}>
        <GeneralInput
          {...input}
          // A new field for each method, so that it takes the focus back from the method's button.
          key={field}
          required
          autoFocus
          autoCorrect={false}
          value={loginForm[field]}
          onChangeText={text => login.changeLoginForm({[field]: text})}
          showError={login.showError}
          errorMessage={login.errorMessage || (isPhone ? '请输入正确的手机号' : '请输入正确的邮箱')}
          onKeyPress={event => {
            const {key, keyCode} = event.nativeEvent as {key: string; keyCode?: number};
            // While an input method composes, Enter takes over its suggestion.
            if (key !== 'Enter' || keyCode === 229) return;
            // The field keeps the focus: the address may be refused.
            event.preventDefault();
            void goOn();
          }}
        />
      </View>
      <View style={styles.next}>
        <AgreedToTerms />
        <NextStepButton
          disabled={isBlocked}
          loading={isBusy}
          loadingText={login.isSigningIn ? '登录中...' : undefined}
          onPress={goOn}
        />
      </View>
      <View style={styles.methods}>
        <Method label="手机号" icon={HandsetIcon} isCurrent={isPhone} onPress={() => choose('phone')} />
        <Method
          label="邮箱"
          icon={EnvelopeIcon}
          isCurrent={loginMethod === 'email'}
          onPress={() => choose('email')}
        />
        {isWechatOffered() && <Method label="微信" icon={WechatIcon} onPress={handleWechatLogin} />}
      </View>
    </View>
  );
}

interface MethodProps {
  label: string;
  icon: ComponentType<{color: string}>;
  isCurrent?: boolean;
  onPress: () => void;
}

function Method({label, icon: MethodIcon, isCurrent, onPress}: MethodProps) {
  const {Colors} = useThemeContext();
  return (
    <IconButton
      aria-label={`${label}登录`}
      aria-pressed={isCurrent}
      hoverType={isCurrent ? 'opacity' : 'color'}
      onPress={onPress}
      style={[
        styles.method,
        isCurrent
          ? {backgroundColor: Colors.BRAND_1, borderColor: Colors.BRAND_1}
          : {borderColor: Colors.BORDER_2},
      ]}
    >
      <MethodIcon color={isCurrent ? palette.white : Colors.TEXT_1} />
    </IconButton>
  );
}

const styles = StyleSheet.create({
  title: {height: 32, marginBottom: 28, fontSize: 24, lineHeight: 32, fontWeight: 'bold'},
  // Room for the error line at all times, so that nothing jumps when it comes.
  field: {minHeight: 84},
  next: {gap: 16},
  methods: {marginTop: 40, flexDirection: 'row', justifyContent: 'center', gap: 20},
  method: {borderWidth: 1},
});
