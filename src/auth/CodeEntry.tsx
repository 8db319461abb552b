import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {keepFocus} from '@/device/repairs/keepFocus';
import {NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import {isEmailMethod} from '@/state/login/contact';
import {useLoginContext} from '@/state/login/LoginProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {OtpInput} from '@/ui/controls/OtpInput';
import {NoteButton} from '@/ui/states/NoteButton';
import {useFigtree} from './useFigtree';

/** A longer address is set smaller and shown whole: a mistake in it is why no code comes. */
const LONG_CONTACT = 24;

interface CodeEntryProps {
  /** Of the number or address that the code went to. */
  contactSize: number;
  onComplete: (code: string) => void;
}

/** Takes the six digits that were sent, and goes on by itself with the last one. */
export function CodeEntry({contactSize, onComplete}: CodeEntryProps) {
  const {Colors} = useThemeContext();
  const login = useLoginContext();
  const {loginMethod, loginForm, countryCode} = login;
  const hasFigtree = useFigtree();
  const contact = isEmailMethod(loginMethod) ? loginForm.email : `${countryCode} ${loginForm.phone}`;
  const fontSize = contact.length > LONG_CONTACT ? 16 : contactSize;
  // Nobody has judged the code, so it need not be typed again.
  const isUnanswered = login.showError && login.errorMessage === NETWORK_ERROR_TEXT;

  function handleOtpCodeInput(otpCode: string) {
    login.changeLoginForm({otpCode});
    if (otpCode.length === 6) onComplete(otpCode);
  }

  return (
    <>
      <View style={styles.destination}>
        <Text style={[styles.sentTo, {color: Colors.TEXT_2}]}>验证码已发送至</Text>
        <Text
          style={[
            styles.contact,
            hasFigtree && styles.figtree,
            {fontSize, lineHeight: fontSize + 8, color: Colors.TEXT_1},
          ]}
        >
          {contact}
        </Text>
      </View>
      <OtpInput
        value={loginForm.otpCode}
        onChangeText={handleOtpCodeInput}
        // It was refused, or a newer one has been asked for.
        startsAnew={!login.isSigningIn}
      />
      <ResendLink />
      <View style={styles.outcome} aria-live="polite">
        {login.isSigningIn ? (
          <ActivityIndicator color={Colors.BRAND_1} accessibilityLabel="正在验证" />
        ) : (
          login.showError && (
            <Text role="alert" style={[styles.error, {color: Colors.RED}]}>
              {login.errorMessage}
            </Text>
          )
        )}
        {isUnanswered && !login.isSigningIn && loginForm.otpCode.length === 6 && (
          <NoteButton text="重试" onPress={() => onComplete(loginForm.otpCode)} />
        )}
      </View>
    </>
  );
}

function ResendLink() {
  const {Colors} = useThemeContext();
  const countdown = useLoginContext(login => login.otpCountdown);
  const isSending = useLoginContext(login => login.isSendingOtp);
  const sendAgain = useLoginContext(login => login.handleSendOtp);

  const text = countdown > 0 ? `重新发送 ${countdown}s` : '重新发送';
  return (
    <GeneralPressable
      // The new code is typed next.
      {...keepFocus}
      // It keeps its look while it waits: the seconds say enough.
      disabledOpecity={1}
      disabled={countdown > 0 || isSending}
      onPress={() => void sendAgain()}
      style={styles.resend}
    >
      <Text style={[styles.resendText, {color: Colors.BRAND_1}]}>{isSending ? '发送中...' : text}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  destination: {alignItems: 'center', gap: 8, marginBottom: 8},
  sentTo: {fontSize: 14, lineHeight: 20},
  contact: {maxWidth: '100%', fontWeight: 'bold', textAlign: 'center'},
  figtree: {fontFamily: 'Figtree'},
  resend: {
    alignSelf: 'center',
    minHeight: 44,
    paddingHorizontal: 16,
    justifyContent: 'center',
    borderRadius: 12,
  },
  resendText: {fontSize: 14, lineHeight: 20, fontVariant: ['tabular-nums']},
  // Room for the outcome at all times, so that nothing jumps when it comes.
  outcome: {minHeight: 24, alignItems: 'center', justifyContent: 'center', gap: 12},
  error: {fontSize: 14, lineHeight: 20, textAlign: 'center'},
});
