import {useEffect, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {ProfileSettingsModal} from '@/settings/ProfileSettingsModal';
import {useLoginContext} from '@/state/login/LoginProvider';
import {mustBindPhone} from '@/state/login/phoneBinding';
import {useSignOut} from '@/state/login/useSignOut';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {useQuietMoment} from '@/ui/layers/useQuietMoment';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {palette} from '@/ui/tokens';
import {usePhoneBindingForm} from './usePhoneBindingForm';

const TITLE = '账号升级通知';
const RED = 'rgba(255, 63, 63, 1)';

/** Stops an account without a phone number until it binds one, signs out or is deleted. */
export function ForcedPhoneBinding() {
  const userInfo = useNavigationContext(workspace => workspace.userInfo);
  const setOtpCountdown = useLoginContext(login => login.setOtpCountdown);
  // Once a number is bound the dialog goes, although this record still lacks it. The next record decides anew.
  const [boundUnder, setBoundUnder] = useState<typeof userInfo>();
  const isShown = useQuietMoment(mustBindPhone(userInfo) && boundUnder !== userInfo);

  useEffect(() => {
    if (mustBindPhone(userInfo)) setOtpCountdown(0);
  }, [userInfo, setOtpCountdown]);

  return (
    <ModalLayer visible={isShown} animationType="fade" label={TITLE}>
      <View style={styles.backdrop}>
        <BindingCard onBound={() => setBoundUnder(userInfo)} />
      </View>
    </ModalLayer>
  );
}

function BindingCard({onBound}: {onBound: () => void}) {
  const {Colors} = useThemeContext();
  const form = usePhoneBindingForm(onBound);
  const signOut = useSignOut();
  const [isManaging, setIsManaging] = useState(false);
  return (
    <View style={styles.card}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        {TITLE}
      </Text>
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>
        为保障您的账号安全与使用权益，我们已全面升级为手机号登录体系。请绑定手机号后继续使用App。
      </Text>
      <View style={styles.row}>
        <GeneralInput
          type="phone"
          placeholder="请输入手机号"
          keyboardType="phone-pad"
          required
          flex
          autoFocus
          paddingVertical={17}
          value={form.phone}
          onChangeText={form.setPhone}
          onSubmitEditing={form.requestCode}
          showError={form.error !== undefined}
          errorMessage={form.error}
        />
        <View style={styles.codeButton}>
          <NextStepButton
            text={form.countdown > 0 ? `${form.countdown}秒后重试` : '获取验证码'}
            loading={form.isSending}
            disabled={form.countdown > 0 || form.isSending}
            paddingVertical={17}
            paddingHorizontal={0}
            onPress={form.requestCode}
          />
        </View>
      </View>
      <GeneralInput
        type="normal"
        placeholder="请输入验证码"
        keyboardType="number-pad"
        required
        errorMessage="请输入验证码"
        paddingVertical={17}
        value={form.code}
        onChangeText={form.setCode}
        onSubmitEditing={form.submit}
      />
      <NextStepButton text="提交绑定" disabled={!form.canSubmit} onPress={form.submit} />
      <View style={styles.row}>
        <NextStepButton
          text="账号与安全"
          flex
          backgroundColor={palette.bg_1}
          textColor={Colors.TEXT_1}
          borderColor={Colors.BORDER_1}
          onPress={() => setIsManaging(true)}
        />
        <NextStepButton
          text="退出登录"
          flex
          backgroundColor={palette.bg_1}
          textColor={RED}
          borderColor={RED}
          onPress={signOut}
        />
      </View>
      <ProfileSettingsModal open={isManaging} onOpenChange={setIsManaging} firstTab="security" />
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 12,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  card: {width: 480, maxWidth: '100%', gap: 24, padding: 24, borderRadius: 20, backgroundColor: palette.bg_1},
  title: {fontSize: 18, lineHeight: 26, fontWeight: 'bold', textAlign: 'center'},
  text: {fontSize: 16, lineHeight: 24},
  row: {flexDirection: 'row', alignItems: 'flex-start', gap: 16},
  codeButton: {width: 120, height: 62},
});
