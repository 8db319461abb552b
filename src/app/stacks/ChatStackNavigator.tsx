import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {useEffect} from 'react';
import {LoginFormScreen} from '@/auth/LoginFormScreen';
import {OtpCode} from '@/auth/OtpCode';
import {MobileChatList} from '@/chat/MobileChatList';
import {CreditDetailModal} from '@/credits/CreditDetailModal';
import {useMobileNavigation} from '@/navigation/navigate';
import {companyScreens} from './customerScreens';
import {FileDetailScreen} from './FileStackNavigator';
import {inquiryChatScreens} from './inquiryChatScreens';
import {routeScreen} from './routeScreen';
import {screenLayout} from './screenLayout';
import {stackOptions} from './stackOptions';

const Stack = createNativeStackNavigator();

const ChatListScreen = routeScreen(MobileChatList);
const LoginFormRoute = routeScreen(LoginFormScreen);
const OtpCodeScreen = routeScreen(OtpCode);

/** Puts the open chat in front and the list of chats behind it. */
function ChatEntryScreen() {
  const navigation = useMobileNavigation();
  useEffect(() => {
    navigation.reset({index: 1, routes: [{name: 'ChatList'}, {name: 'ChatDetail'}]});
  }, [navigation]);
  return null;
}

function CreditDetialScreen() {
  const navigation = useMobileNavigation();
  return <CreditDetailModal isOpen onClose={navigation.goBack} />;
}

export function ChatStackNavigator() {
  return (
    <Stack.Navigator initialRouteName="ChatEntry" screenOptions={stackOptions} screenLayout={screenLayout}>
      <Stack.Screen
        name="ChatEntry"
        component={ChatEntryScreen}
        options={{animation: 'none', gestureEnabled: false}}
      />
      <Stack.Screen name="ChatList" component={ChatListScreen} options={{title: '对话'}} />
      <Stack.Screen name="CreditDetial" component={CreditDetialScreen} options={{title: '积分详情'}} />
      {inquiryChatScreens}
      <Stack.Screen name="FileDetail" component={FileDetailScreen} options={{title: '文件详情'}} />
      <Stack.Screen name="LoginForm" component={LoginFormRoute} options={{title: '登录表单'}} />
      <Stack.Screen name="OtpCode" component={OtpCodeScreen} options={{title: '验证码'}} />
      {companyScreens}
    </Stack.Navigator>
  );
}
