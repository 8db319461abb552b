import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {EmailDetail} from '@/email/EmailDetail';
import {EmailList} from '@/email/EmailList';
import {EmailManagement} from '@/email/EmailManagement';
import {routeScreen} from './routeScreen';
import {screenLayout} from './screenLayout';
import {stackOptions} from './stackOptions';

const Stack = createNativeStackNavigator();

const EmailListScreen = routeScreen(EmailList);
const EmailDetailScreen = routeScreen(EmailDetail);
const EmailManagementScreen = routeScreen(EmailManagement);

export function EmailStackNavigator() {
  return (
    <Stack.Navigator screenOptions={stackOptions} screenLayout={screenLayout}>
      <Stack.Screen name="EmailList" component={EmailListScreen} options={{title: '邮件列表'}} />
      <Stack.Screen name="EmailDetail" component={EmailDetailScreen} options={{title: '邮件详情'}} />
      <Stack.Screen name="EmailManagement" component={EmailManagementScreen} options={{title: '邮件管理'}} />
    </Stack.Navigator>
  );
}
