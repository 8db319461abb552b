import {useState} from 'react';
import {Image, KeyboardAvoidingView, Pressable, ScrollView, StyleSheet, Text, View} from 'react-native';
import {getEnvVar} from '@/core/env';
import {pictureFolder} from '@/core/platform';
import {showDialog} from '@/device/dialog';
import {downloadFile} from '@/device/media/files';
import {requestPhotoLibraryPermission, saveToPhotoLibrary} from '@/device/media/photoLibrary';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {LeftReturn} from '@/ui/icons';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {useResponsive} from '@/ui/responsive';
import {useInsets} from '@/ui/useInsets';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {useLoginContext} from '@/state/login/LoginProvider';
import {DESTINATIONS} from '@/navigation/destinations';
import {useGoTo} from '@/navigation/useGoTo';
import {palette} from '@/ui/tokens';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {useLeaving} from './useLeaving';

const CODE_LENGTH = 6;

/** Activates an account with an invitation code, or shows the way to one. */
export function InvitationCode({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const isMobileWeb = useResponsive(screen => screen.isMobileWeb);
  const goTo = useGoTo(navigation);
  const login = useLoginContext();
  const {loginForm, isSendingOtp} = login;
  const [isActivating, runAlone] = useOneAtATime();

  function clear() {
    login.leaveScreen();
    login.changeLoginForm({invitation_code: ''});
  }
  // In a browser the way on to the application leaves this screen too, and the code is kept for the way back.
  useLeaving(navigation, navigation ? clear : login.leaveScreen);

  function handleMobileBackToEmailPhone() {
    if (navigation) navigation.reset({index: 0, routes: [{name: MOBILE_ROUTES.LOGIN}]});
    else goTo(DESTINATIONS.signIn);
    clear();
  }

  function handleInvitationCodeCodeInput(text: string) {
    login.changeLoginForm({invitation_code: text.slice(0, CODE_LENGTH)});
  }

  function applyForCode() {
    login.setSubmitSuccess(false);
    goTo(DESTINATIONS.registration);
  }

  return (
    <KeyboardAvoidingView behavior="padding" style={styles.page}>
      <GeneralMobileHeader
        title="账号激活"
        backIcon={<LeftReturn />}
        onBackPress={handleMobileBackToEmailPhone}
        safeAreaTop={!isMobileWeb}
      />
      {isSendingOtp ? (
        <LoadingComponent isModal={false} displayText="正在校验邀请码..." />
      ) : (
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.column, {paddingBottom: 24 + bottom}]}
        >
          <Text style={[styles.text, {color: Colors.TEXT_1}]}>
            欢迎体验Tessaly！我们正处于内测阶段，请输入你的邀请码，成为首批体验官吧！
          </Text>
          <GeneralInput
            center
            placeholder="请输入邀请码"
            // Letters, digits and signs at once.
            keyboardType="email-address"
            autoCorrect={false}
            maxLength={CODE_LENGTH}
            value={loginForm.invitation_code}
            onChangeText={handleInvitationCodeCodeInput}
            showError={login.showError}
            errorMessage={login.errorMessage}
          />
          <NextStepButton
            disabled={!loginForm.invitation_code || isActivating}
            loading={isActivating}
            loadingText="正在校验邀请码..."
            onPress={() => runAlone(() => login.handleActivateAccount(loginForm.invitation_code, navigation))}
          />
          <View style={styles.divider}>
            <View style={[styles.line, {backgroundColor: Colors.BORDER_1}]} />
            <Text style={[styles.dividerText, {color: Colors.TEXT_2}]}>还没有邀请码？</Text>
            <View style={[styles.line, {backgroundColor: Colors.BORDER_1}]} />
          </View>
          <NextStepButton text="申请邀请码" backgroundColor={Colors.TEXT_1} onPress={applyForCode} />
          <Text style={[styles.text, {color: Colors.TEXT_2}]}>
            欢迎使用Tessaly，Tessaly帮你更懂客户！目前产品在内测阶段，欢迎添加官方客服交流，反馈使用体验，领取新人福利。
          </Text>
          <ServiceQrCode />
        </ScrollView>
      )}
    </KeyboardAvoidingView>
  );
}

/** The customer service's code; a long press offers to keep it. */
function ServiceQrCode() {
  const {Colors} = useThemeContext();
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  const [isSaving, runAlone] = useOneAtATime();
  const address = getEnvVar('SERVICE_QR_CODE_URL', '');

  const handleShowSaveImageModal = () => setIsSheetOpen(true);

  async function handleSaveImage() {
    setIsSheetOpen(false);
    await runAlone(() => saveQrCode(address));
  }

  return (
    <>
      <Pressable
        role="button"
        aria-label="客服二维码，长按保存"
        onLongPress={handleShowSaveImageModal}
        style={styles.qrCode}
      >
        <Image source={{uri: address}} style={styles.qrCode} resizeMode="contain" accessible={false} />
      </Pressable>
      <GeneralModal
        visible={isSheetOpen}
        onClose={() => setIsSheetOpen(false)}
        type="form"
        label="客服二维码"
        fromBottom
        showButton={false}
        confirmDisabled={isSaving}
        formContent={
          <View style={styles.sheet}>
            <NextStepButton text={`保存到${pictureFolder()}`} onPress={handleSaveImage} />
            <NextStepButton
              text="取消"
              backgroundColor={palette.bg_1}
              textColor={Colors.RED}
              borderColor={Colors.BORDER_1}
              onPress={() => setIsSheetOpen(false)}
            />
          </View>
        }
      />
    </>
  );
}

async function saveQrCode(address: string): Promise<void> {
  try {
    if (!(await requestPhotoLibraryPermission())) {
      showDialog('提示', '需要相册权限才能保存图片');
      return;
    }
    await saveToPhotoLibrary(await downloadFile({address, name: 'ovra-qrcode.jpg'}));
    showDialog('成功', `图片已保存到${pictureFolder()}`);
  } catch (failure) {
    console.error('移动端保存图片失败:', failure);
    showDialog('提示', '保存图片失败，请稍后重试');
  }
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  column: {width: '100%', maxWidth: 560, alignSelf: 'center', paddingHorizontal: 32, paddingTop: 24, gap: 24},
  text: {fontSize: 14, lineHeight: 22, textAlign: 'center'},
  divider: {flexDirection: 'row', alignItems: 'center', gap: 12},
  line: {flex: 1, height: StyleSheet.hairlineWidth},
  dividerText: {fontSize: 12, lineHeight: 18},
  qrCode: {width: 220, height: 220, alignSelf: 'center'},
  sheet: {gap: 8},
});
