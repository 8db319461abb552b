import {useEffect} from 'react';
import {picking} from '@/chat/composer/useComposerImages';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import {useMobileNavigation} from '@/navigation/navigate';
import {unsentQuestions} from '@/state/chat/chatStore';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {newChatPlaceholder} from '@/state/workspace/chats/conversations';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {listInPlaceOfLonePage} from './listInPlaceOfLonePage';
import {screenLayout} from './screenLayout';
import {screensOf, Stack, type ScreenName} from './screens';
import {stackOptions} from './stackOptions';

const {ALI, CHAT, CUSTOMER, FILE, PROFILE} = MOBILE_ROUTES;
const {MENU: _hasNoScreen, ...EMAIL} = MOBILE_ROUTES.EMAIL;

/** Holds the tab's own screens, and those of others that they lead to without leaving the tab. */
function tabStack(own: {LIST: ScreenName} & Record<string, ScreenName>, ...others: ScreenName[]) {
  const screens = screensOf([...Object.values(own), ...others]);
  const screenListeners = listInPlaceOfLonePage(own.LIST);
  return function TabStack() {
    return (
      <Stack.Navigator
        initialRouteName={own.LIST}
        screenOptions={stackOptions}
        screenLayout={screenLayout}
        screenListeners={screenListeners}
      >
        {screens}
      </Stack.Navigator>
    );
  };
}

export const AliTmStackNavigator = tabStack(ALI, 'ChatMenu', 'ChatAliMenu');
export const CustomerStackNavigator = tabStack(CUSTOMER, 'FileDetail');
export const EmailStackNavigator = tabStack(EMAIL);
export const FileStackNavigator = tabStack(FILE);
export const ProfileStackNavigator = tabStack(PROFILE);

const chatScreens = screensOf([
  ...Object.values(CHAT),
  'AliTmDetail',
  'AliTmMenu',
  'AliTmSidePanel',
  'FileDetail',
  'LoginForm',
  'OtpCode',
  'CustomerChatCardList',
  'CustomerCompanyDetail',
  'CustomerCompanyDetailInChat',
]);

/**
 * Puts the open chat in front and the list of chats behind it. After a start that is the new chat, unless the app ended
 * while the user took a photo for another one, or before the question got through for which a chat was made.
 */
function ChatEntryScreen() {
  const navigation = useMobileNavigation();
  const workspace = useWorkspaceStore();
  useEffect(() => {
    const {conversations, selectedConversationId, onConversationSelect} = workspace.getState();
    const id = Number(picking.ids()[0] ?? unsentQuestions.chatOfFirst());
    if (isCreatedChat(id) && !isCreatedChat(selectedConversationId))
      onConversationSelect(conversations.find(chat => chat.id === id) ?? {...newChatPlaceholder(), id});
    navigation.reset({index: 1, routes: [{name: 'ChatList'}, {name: 'ChatDetail'}]});
  }, [navigation, workspace]);
  return null;
}

export function ChatStackNavigator() {
  return (
    <Stack.Navigator initialRouteName="ChatEntry" screenOptions={stackOptions} screenLayout={screenLayout}>
      <Stack.Screen
        name="ChatEntry"
        component={ChatEntryScreen}
        options={{animation: 'none', gestureEnabled: false}}
      />
      {chatScreens}
    </Stack.Navigator>
  );
}
