import {useRoute, type RouteProp} from '@react-navigation/native';
import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {MobileChatAliMenu} from '@/chat/MobileChatAliMenu';
import {MobileChatDetail} from '@/chat/MobileChatDetail';
import {MobileChatMenu} from '@/chat/MobileChatMenu';
import type {MessageTarget} from '@/inquiries/conversation/useScrollAlong';
import {MobileTmDetail} from '@/inquiries/MobileTmDetail';
import {MobileTmMenu} from '@/inquiries/MobileTmMenu';
import {MobileTmSidePanel} from '@/inquiries/MobileTmSidePanel';
import {useMobileNavigation} from '@/navigation/navigate';
import {routeScreen} from './routeScreen';

type Params = {
  AliTmDetail: MessageTarget | undefined;
};

const ChatDetailScreen = routeScreen(MobileChatDetail);
const ChatMenuScreen = routeScreen(MobileChatMenu);
const ChatAliMenuScreen = routeScreen(MobileChatAliMenu);
const AliTmMenuScreen = routeScreen(MobileTmMenu);
const AliTmSidePanelScreen = routeScreen(MobileTmSidePanel);

function AliTmDetailScreen() {
  const route = useRoute<RouteProp<Params, 'AliTmDetail'>>();
  return <MobileTmDetail navigation={useMobileNavigation()} route={route} />;
}

const {Screen} = createNativeStackNavigator();

/** A chat leads to its inquirer and an inquirer to his chat. Both tabs hold all of these, so neither is left for it. */
export const inquiryChatScreens = (
  <>
    <Screen name="ChatDetail" component={ChatDetailScreen} options={{title: '聊天详情'}} />
    <Screen name="ChatMenu" component={ChatMenuScreen} options={{title: '聊天菜单'}} />
    <Screen name="ChatAliMenu" component={ChatAliMenuScreen} options={{title: '阿里TM'}} />
    <Screen name="AliTmDetail" component={AliTmDetailScreen} options={{title: '询盘详情'}} />
    <Screen name="AliTmMenu" component={AliTmMenuScreen} options={{title: '询盘菜单'}} />
    <Screen name="AliTmSidePanel" component={AliTmSidePanelScreen} options={{title: '询盘菜单'}} />
  </>
);
