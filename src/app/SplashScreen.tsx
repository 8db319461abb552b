import {useEffect} from 'react';
import {Image, StyleSheet, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useMobileNavigation} from '@/navigation/navigate';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {palette} from '@/ui/tokens';

/** A weak network can leave a request without an answer for long. */
const PATIENCE_MS = 5000;

/** Shows the picture of the start until it is known whether somebody is signed in. */
export function SplashScreen() {
  const navigation = useMobileNavigation();
  const workspace = useWorkspaceStore();
  const loading = useAuthContext(auth => auth.loading);
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);

  useEffect(() => {
    // Slow storage must not send a signed-in user to the sign-in screen.
    if (loading) return;
    const open = (name: 'Login' | 'MainTabs') => navigation.reset({index: 0, routes: [{name}]});

    if (!accessToken) {
      console.log('[SplashScreen] 未认证，导航到登录页面');
      open('Login');
      return;
    }

    // The workspace has asked for the user's record, and ends the session when that is refused: this effect then
    // runs again. Whatever else comes of it, or nothing, the app opens on what the device holds.
    const enter = () => {
      stop();
      console.log('[SplashScreen] 已认证，导航到主应用');
      open('MainTabs');
    };
    const isJudged = () => {
      const {userPhase, userInfoLoading} = workspace.getState();
      return userPhase === 'read' || !userInfoLoading;
    };
    const timer = setTimeout(enter, PATIENCE_MS);
    const stopWatching = workspace.subscribe(() => isJudged() && enter());
    const stop = () => {
      stopWatching();
      clearTimeout(timer);
    };
    if (isJudged()) enter();
    return stop;
  }, [loading, accessToken, workspace, navigation]);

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
