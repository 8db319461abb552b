import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {MobileTmList} from '@/inquiries/MobileTmList';
import {inquiryChatScreens} from './inquiryChatScreens';
import {listInPlaceOfLonePage} from './listInPlaceOfLonePage';
import {routeScreen} from './routeScreen';
import {screenLayout} from './screenLayout';
import {stackOptions} from './stackOptions';

const Stack = createNativeStackNavigator();

const AliTmListScreen = routeScreen(MobileTmList);

export function AliTmStackNavigator() {
  return (
    <Stack.Navigator
      screenOptions={stackOptions}
      screenLayout={screenLayout}
      screenListeners={listInPlaceOfLonePage('AliTmList')}
    >
      <Stack.Screen name="AliTmList" component={AliTmListScreen} options={{title: '阿里询盘'}} />
      {inquiryChatScreens}
    </Stack.Navigator>
  );
}
