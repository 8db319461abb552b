import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {MobileFileContent} from '@/files/MobileFileContent';
import {MobileFileList} from '@/files/MobileFileList';
import {routeScreen} from './routeScreen';
import {screenLayout} from './screenLayout';
import {stackOptions} from './stackOptions';

const Stack = createNativeStackNavigator();

const FileListScreen = routeScreen(MobileFileList);
/** The stacks of chats and companies open files too. */
export const FileDetailScreen = routeScreen(MobileFileContent);

export function FileStackNavigator() {
  return (
    <Stack.Navigator screenOptions={stackOptions} screenLayout={screenLayout}>
      <Stack.Screen name="FileList" component={FileListScreen} options={{title: '文件'}} />
      <Stack.Screen name="FileDetail" component={FileDetailScreen} options={{title: '文件详情'}} />
    </Stack.Navigator>
  );
}
