import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {ComplaintGuidelines, MobileAlgoPage, MobilePrivacyPage, MobileTermsPage} from '@/pages/legalPages';
import {MobileAboutOvraPage} from '@/settings/MobileAboutOvraPage';
import {MobileAccountSecurityPage} from '@/settings/MobileAccountSecurityPage';
import {MobileFeatureIntroPage} from '@/settings/MobileFeatureIntroPage';
import {MobileProfileFormPage} from '@/settings/MobileProfileFormPage';
import {MobileStoragePage} from '@/settings/MobileStoragePage';
import {MobileUserMenuPage} from '@/settings/MobileUserMenuPage';
import {routeScreen} from './routeScreen';
import {screenLayout} from './screenLayout';
import {stackOptions} from './stackOptions';

const Stack = createNativeStackNavigator();

const ProfileMenuScreen = routeScreen(MobileUserMenuPage);
const UserMenuScreen = routeScreen(MobileProfileFormPage);
const AccountSecurityScreen = routeScreen(MobileAccountSecurityPage);
const StorageScreen = routeScreen(MobileStoragePage);
const AboutScreen = routeScreen(MobileAboutOvraPage);
const FeatureIntroScreen = routeScreen(MobileFeatureIntroPage);
const TermsScreen = routeScreen(MobileTermsPage);
const PrivacyScreen = routeScreen(MobilePrivacyPage);
const AlgoScreen = routeScreen(MobileAlgoPage);
const ComplaintGuidelineScreen = routeScreen(ComplaintGuidelines);

export function ProfileStackNavigator() {
  return (
    <Stack.Navigator screenOptions={stackOptions} screenLayout={screenLayout}>
      <Stack.Screen name="ProfileMenu" component={ProfileMenuScreen} options={{title: '我的'}} />
      <Stack.Screen name="UserMenu" component={UserMenuScreen} options={{title: '个人资料'}} />
      <Stack.Screen name="AccountSecurity" component={AccountSecurityScreen} options={{title: '账号安全'}} />
      <Stack.Screen name="Storage" component={StorageScreen} options={{title: '存储管理'}} />
      <Stack.Screen name="About" component={AboutScreen} options={{title: '关于Tessaly'}} />
      <Stack.Screen name="FeatureIntro" component={FeatureIntroScreen} options={{title: '功能介绍'}} />
      <Stack.Screen name="Terms" component={TermsScreen} options={{title: '服务条款'}} />
      <Stack.Screen name="Privacy" component={PrivacyScreen} options={{title: '隐私政策'}} />
      <Stack.Screen name="Algo" component={AlgoScreen} options={{title: '算法协议'}} />
      <Stack.Screen
        name="ComplaintGuideline"
        component={ComplaintGuidelineScreen}
        options={{title: '投诉指引'}}
      />
    </Stack.Navigator>
  );
}
