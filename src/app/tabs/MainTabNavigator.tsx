import {
  createBottomTabNavigator,
  type BottomTabBarProps,
  type BottomTabNavigationOptions,
} from '@react-navigation/bottom-tabs';
import {useEffect, type PropsWithChildren} from 'react';
import {StyleSheet, Text} from 'react-native';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useQuietRefresh} from '@/inquiries/list/useInboxNews';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {useEmailContext} from '@/state/email/EmailProvider';
import {isEmailEnabled} from '@/state/email/emailSetting';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {useTabBarRoom} from '@/ui/layout/useTabBarRoom';
import {MOBILE_NAVIGATOR, MOBILE_ROUTES, type MobileTabName} from '@/navigation/mobileRoutes';
import {toMobileNavigation, useMobileNavigation, type MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {
  AliTmStackNavigator,
  ChatStackNavigator,
  CustomerStackNavigator,
  EmailStackNavigator,
  FileStackNavigator,
  ProfileStackNavigator,
} from '../stacks/tabStacks';
import {FrostedTabBar} from './FrostedTabBar';
import {InboxTabIcon} from './InboxTabIcon';
import {ProfileTabIcon} from './ProfileTabIcon';
import {tabButton} from './TabButton';
import {ChatTabIcon, CustomerTabIcon, EmailTabIcon, FileTabIcon} from './TabIcons';
import {TabLayer} from './TabLayer';

const Tab = createBottomTabNavigator<Record<MobileTabName, object | undefined>>();

function TabLabel({text, focused}: {text: string; focused: boolean}) {
  const {getDesignedColor} = useThemeContext();
  return (
    <Text
      numberOfLines={1}
      style={[
        styles.label,
        focused
          ? {fontWeight: '700', color: getDesignedColor('brand_1')}
          : {fontWeight: '500', color: getDesignedColor('text_1')},
      ]}
    >
      {text}
    </Text>
  );
}

const labelled = (text: string): BottomTabNavigationOptions => ({
  title: text,
  tabBarLabel: ({focused}) => <TabLabel text={text} focused={focused} />,
});

const ChatTabButton = tabButton({
  order: 1,
  name: 'tab_chat',
  text: '在这里与Tessaly对话，Tessaly可以帮你获客或者做其他文案工作。',
});
const EmailTabButton = tabButton();
const FileTabButton = tabButton({
  order: 2,
  name: 'tab_file',
  text: '这里可以查看你和Tessaly对话过程中帮你收集、整理的所有文件。',
});
const CustomerTabButton = tabButton();
const AliTmTabButton = tabButton({
  order: 4,
  name: 'tab_ali',
  text: '阿里TM页面用户登录阿里TM， 可以查看阿里TM中的聊天记录和客户数据。',
});
const ProfileTabButton = tabButton();

const drawTabBar = (props: BottomTabBarProps) => <FrostedTabBar {...props} />;
const layTab = ({children}: PropsWithChildren) => <TabLayer>{children}</TabLayer>;

/** The home of a signed-in user. */
export function MainTabNavigator() {
  const {getDesignedColor} = useThemeContext();
  const tabBarRoom = useTabBarRoom();
  useLeaveWithoutSession();
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const refreshTags = useCustomerContext(customers => customers.refreshTags);
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  const fetchEmailList = useEmailContext(email => email.fetchEmailList);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  const refreshInquirers = useQuietRefresh();
  // The tab opens on its list, whatever was open in it.
  const openChats = (navigation: MobileNavigation) => {
    void refreshConversations(false);
    navigation.navigate(MOBILE_NAVIGATOR.CHAT, {screen: MOBILE_ROUTES.CHAT.LIST});
  };
  const refreshCustomers = () => {
    void refreshCompanies();
    void refreshTags();
  };

  return (
    <Tab.Navigator
      tabBar={drawTabBar}
      screenLayout={layTab}
      screenOptions={{
        headerShown: false,
        tabBarStyle: [styles.bar, tabBarRoom],
        tabBarItemStyle: styles.item,
        tabBarActiveTintColor: getDesignedColor('brand_1'),
        tabBarInactiveTintColor: getDesignedColor('text_1'),
      }}
    >
      <Tab.Screen
        name={MOBILE_NAVIGATOR.CHAT}
        component={ChatStackNavigator}
        options={{...labelled('对话'), tabBarIcon: ChatTabIcon, tabBarButton: ChatTabButton}}
        listeners={({navigation}) => ({
          tabPress: press => {
            // The navigator's own step would put back the screen that was last asked for in this tab.
            press.preventDefault();
            openChats(toMobileNavigation(navigation));
          },
        })}
      />
      {isEmailEnabled() && (
        <Tab.Screen
          name="EmailTab"
          component={EmailStackNavigator}
          options={{...labelled('邮件'), tabBarIcon: EmailTabIcon, tabBarButton: EmailTabButton}}
          listeners={{tabPress: () => void fetchEmailList(0, {refresh: true})}}
        />
      )}
      <Tab.Screen
        name={MOBILE_NAVIGATOR.FILE}
        component={FileStackNavigator}
        options={{...labelled('文件'), tabBarIcon: FileTabIcon, tabBarButton: FileTabButton}}
        listeners={{tabPress: () => void refreshFiles()}}
      />
      <Tab.Screen
        name={MOBILE_NAVIGATOR.CUSTOMER}
        component={CustomerStackNavigator}
        options={{...labelled('潜客'), tabBarIcon: CustomerTabIcon, tabBarButton: CustomerTabButton}}
        listeners={{tabPress: refreshCustomers}}
      />
      <Tab.Screen
        name={MOBILE_NAVIGATOR.ALI}
        component={AliTmStackNavigator}
        options={{...labelled('阿里TM'), tabBarIcon: InboxTabIcon, tabBarButton: AliTmTabButton}}
        listeners={{tabPress: refreshInquirers}}
      />
      <Tab.Screen
        name={MOBILE_NAVIGATOR.PROFILE}
        component={ProfileStackNavigator}
        options={{...labelled('我的'), tabBarIcon: ProfileTabIcon, tabBarButton: ProfileTabButton}}
      />
    </Tab.Navigator>
  );
}

/** However a session ends, nobody stays in the tabs without one. */
function useLeaveWithoutSession() {
  const navigation = useMobileNavigation();
  const isSignedOut = useAuthContext(auth => !auth.loading && !auth.isAuthenticated);
  useEffect(() => {
    if (isSignedOut) navigation.reset({index: 0, routes: [{name: 'Login'}]});
  }, [isSignedOut, navigation]);
}

const styles = StyleSheet.create({
  bar: {
    paddingTop: ms(8),
    paddingHorizontal: ms(8),
    borderTopWidth: 0,
    backgroundColor: 'transparent',
    elevation: 0,
  },
  item: {
    flex: 1,
    height: ms(56),
    gap: ms(2),
    // With six tabs on a narrow phone, the longest label needs the whole item.
    paddingHorizontal: 0,
    paddingVertical: ms(4),
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: {fontSize: ms(11), lineHeight: ms(14)},
});
