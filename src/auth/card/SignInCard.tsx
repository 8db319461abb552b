import {LinearGradient} from 'expo-linear-gradient';
import {useEffect} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {isPureWeb} from '@/core/platform';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useLoginContext} from '@/state/login/LoginProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {lazyComponent} from '@/ui/lazyComponent';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {GreetingComponent} from '../GreetingComponent';
import {HandsetIcon} from '../icons';
import {LinkedCodeNote} from '../LinkedCodeNote';
import {useExpiryNotice} from '../useExpiryNotice';
import {AddressStep} from './AddressStep';

const CodeStep = lazyComponent(async () => (await import('./CodeStep')).CodeStep);

/** After the first step has had the line to itself. */
const PRELOAD_DELAY_MS = 2000;

const GREETING_GROUND = ['rgba(64, 210, 191, 0.2)', 'rgba(113, 144, 255, 0.08)'] as const;

/** All of signing in, for a wide window: the greeting beside the step that is due. */
export function SignInCard() {
  const {Colors} = useThemeContext();
  const step = useLoginContext(login => login.desktopLoginStep);
  useExpiryNotice();
  useEffect(() => {
    const timer = setTimeout(CodeStep.preload, PRELOAD_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View style={[styles.card, {backgroundColor: Colors.GLASS_1}]}>
      <LinearGradient
        colors={GREETING_GROUND}
        start={{x: 0, y: 0}}
        end={{x: 1, y: 1}}
        style={styles.greeting}
      >
        <GreetingComponent />
        <LinkedCodeNote />
        {isPureWeb() && <DownloadButton />}
      </LinearGradient>
      <View style={styles.step}>{step === 'otp' ? <CodeStep /> : <AddressStep />}</View>
    </View>
  );
}

function DownloadButton() {
  const {Colors} = useThemeContext();
  const openPath = useSimpleNavigation(router => router.navigate);
  return (
    <GeneralPressable
      hoverType="shadow"
      onPress={() => openPath(ROUTES.DOWNLOAD)}
      style={[styles.download, {backgroundColor: Colors.GLASS_1}]}
    >
      <HandsetIcon color={Colors.TEXT_1} size={18} />
      <Text style={[styles.downloadText, {color: Colors.TEXT_1}]}>下载客户端/APP</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  card: {
    width: 800,
    maxWidth: '100%',
    height: 486,
    flexDirection: 'row',
    padding: 10,
    borderRadius: 24,
    boxShadow: '0 0 0 1px rgba(15, 17, 21, 0.04), 0 24px 64px rgba(45, 54, 68, 0.1)',
  },
  greeting: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: 32, borderRadius: 16},
  step: {width: 410, justifyContent: 'center', paddingLeft: 48, paddingRight: 38},
  download: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 36,
    paddingLeft: 12,
    paddingRight: 16,
    borderRadius: 18,
  },
  downloadText: {fontSize: 14, lineHeight: 20},
});
