import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {
  CustomerChatCardListScreen,
  CustomerCompanyDetailInChatScreen,
  CustomerCompanyDetailScreen,
  CustomerListScreen,
  CustomerTagManageScreen,
} from './customerScreens';
import {FileDetailScreen} from './FileStackNavigator';
import {listInPlaceOfLonePage} from './listInPlaceOfLonePage';
import {screenLayout} from './screenLayout';
import {stackOptions} from './stackOptions';

const Stack = createNativeStackNavigator();

export function CustomerStackNavigator() {
  return (
    <Stack.Navigator
      screenOptions={stackOptions}
      screenLayout={screenLayout}
      screenListeners={listInPlaceOfLonePage('CustomerList')}
    >
      <Stack.Screen name="CustomerList" component={CustomerListScreen} options={{title: '潜客'}} />
      <Stack.Screen
        name="CustomerChatCardList"
        component={CustomerChatCardListScreen}
        options={{title: '潜客列表'}}
      />
      <Stack.Screen
        name="CustomerTagManage"
        component={CustomerTagManageScreen}
        options={{title: '管理标签'}}
      />
      <Stack.Screen
        name="CustomerCompanyDetail"
        component={CustomerCompanyDetailScreen}
        options={{title: '潜客详情'}}
      />
      <Stack.Screen
        name="CustomerCompanyDetailInChat"
        component={CustomerCompanyDetailInChatScreen}
        options={{title: '潜客详情'}}
      />
      <Stack.Screen name="FileDetail" component={FileDetailScreen} options={{title: '文件详情'}} />
    </Stack.Navigator>
  );
}
