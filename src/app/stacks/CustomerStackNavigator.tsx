import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {companyScreens, CustomerListScreen, CustomerTagManageScreen} from './customerScreens';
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
        name="CustomerTagManage"
        component={CustomerTagManageScreen}
        options={{title: '管理标签'}}
      />
      {companyScreens}
      <Stack.Screen name="FileDetail" component={FileDetailScreen} options={{title: '文件详情'}} />
    </Stack.Navigator>
  );
}
