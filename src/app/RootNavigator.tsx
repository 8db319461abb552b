import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {InvitationCode} from '@/auth/InvitationCode';
import {Login} from '@/auth/Login';
import {LoginFormScreen} from '@/auth/LoginFormScreen';
import {OtpCode} from '@/auth/OtpCode';
import {Registration} from '@/auth/Registration';
import {useSystemBack} from '@/device/input/systemBack';
import {MobileAlgoPage, MobilePrivacyPage, MobileTermsPage} from '@/pages/legalPages';
import {useMobileNavigation} from '@/navigation/navigate';
import {MainTabNavigator} from './tabs/MainTabNavigator';
import {NotFoundScreen} from './NotFoundScreen';
import {routeScreen} from './stacks/routeScreen';
import {screenLayout} from './stacks/screenLayout';
import {SplashScreen} from './SplashScreen';
import {stackOptions} from './stacks/stackOptions';

const Stack = createNativeStackNavigator();

const LoginScreen = routeScreen(Login);
const RegistrationScreen = routeScreen(Registration);
const LoginFormRoute = routeScreen(LoginFormScreen);
const OtpCodeScreen = routeScreen(OtpCode);
const InvitationCodeScreen = routeScreen(InvitationCode);
const TermsScreen = routeScreen(MobileTermsPage);
const PrivacyScreen = routeScreen(MobilePrivacyPage);
const AlgoScreen = routeScreen(MobileAlgoPage);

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
      <Stack.Screen name="Login" component={LoginScreen} options={{animationTypeForReplace: 'pop'}} />
      <Stack.Screen name="Registration" component={RegistrationScreen} options={{title: '注册'}} />
      <Stack.Screen name="LoginForm" component={LoginFormRoute} options={{title: '登录表单'}} />
      <Stack.Screen name="OtpCode" component={OtpCodeScreen} options={{title: '验证码'}} />
      <Stack.Screen name="InvitationCode" component={InvitationCodeScreen} options={{title: '邀请码'}} />
      <Stack.Screen name="Terms" component={TermsScreen} options={{title: '服务条款'}} />
      <Stack.Screen name="Privacy" component={PrivacyScreen} options={{title: '隐私政策'}} />
      <Stack.Screen name="Algo" component={AlgoScreen} />
      <Stack.Screen name="MainTabs" component={MainTabNavigator} />
      <Stack.Screen name="NotFound" component={NotFoundScreen} />
    </Stack.Navigator>
  );
}
