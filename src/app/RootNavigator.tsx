import {useSystemBack} from '@/device/input/systemBack';
import {useMobileNavigation} from '@/navigation/navigate';
import {NotFoundScreen} from './NotFoundScreen';
import {SplashScreen} from './SplashScreen';
import {screenLayout} from './stacks/screenLayout';
import {screensOf, Stack} from './stacks/screens';
import {stackOptions} from './stacks/stackOptions';
import {MainTabNavigator} from './tabs/MainTabNavigator';

const screens = screensOf([
  'Login',
  'Registration',
  'LoginForm',
  'OtpCode',
  'InvitationCode',
  'Terms',
  'Privacy',
  'Algo',
]);

/** The outermost screens: signing in, the legal texts and, for a signed-in user, the tabs. */
export function RootNavigator() {
  const navigation = useMobileNavigation();
  useSystemBack(() => {
    const isPossible = navigation.canGoBack();
    if (isPossible) navigation.goBack();
    return isPossible;
  });
  return (
    <Stack.Navigator initialRouteName="Splash" screenOptions={stackOptions} screenLayout={screenLayout}>
      <Stack.Screen name="Splash" component={SplashScreen} options={{animationTypeForReplace: 'pop'}} />
      {screens}
      <Stack.Screen name="MainTabs" component={MainTabNavigator} />
      <Stack.Screen name="NotFound" component={NotFoundScreen} />
    </Stack.Navigator>
  );
}
