import {useEffect} from 'react';
import {Image, StyleSheet, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {getUserInfo} from '@/core/request/apiCall';
import {useAuthContext} from '@/core/session/AuthProvider';
import {takeAnswer} from '@/core/takeAnswer';
import {useMobileNavigation} from '@/navigation/navigate';
import {palette} from '@/ui/tokens';

/** A weak network can leave a request without any end. */
const PATIENCE_MS = 5000;

/** Shows the picture of the start until it is known whether somebody is signed in. */
export function SplashScreen() {
  const navigation = useMobileNavigation();
  const loading = useAuthContext(auth => auth.loading);
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  const userId = useAuthContext(auth => auth.authData?.userId);

  useEffect(() => {
    // Slow storage must not send a signed-in user to the sign-in screen.
    if (loading) return;
    const open = (name: 'Login' | 'MainTabs') => navigation.reset({index: 0, routes: [{name}]});

    if (!accessToken || !userId) {
      console.log('[SplashScreen] 未认证，导航到登录页面');
      open('Login');
      return;
    }

    // The app then opens on what the device holds. A refusal that comes later still ends the session.
    const timer = setTimeout(() => open('MainTabs'), PATIENCE_MS);
    const dropAnswer = takeAnswer(getUserInfo(userId, accessToken), result => {
      if (result.success || result.noAnswer) {
        console.log('[SplashScreen] 已认证，导航到主应用');
        open('MainTabs');
      } else {
        console.log('[SplashScreen] 登录状态已失效，导航到登录页面');
        open('Login');
      }
    });
    return () => {
      dropAnswer();
      clearTimeout(timer);
    };
  }, [loading, accessToken, userId, navigation]);

  return (
    <View style={styles.page}>
      <Image
        source={getLocalImageSource('tessaly/splash.png')}
        style={styles.picture}
        resizeMode="cover"
        accessibilityLabel="启动画面"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  picture: {width: '100%', height: '100%'},
});
