import {StyleSheet, View} from 'react-native';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {ScreenLayer} from '@/ui/layout/ScreenLayer';
import {useIsPageCompact} from '@/ui/layers/coveredPage';
import {ChatWindow} from './ChatWindow';
import {MobileChatAliMenu} from './MobileChatAliMenu';
import {MobileChatDetail} from './MobileChatDetail';
import {MobileChatList} from './MobileChatList';
import {MobileChatMenu} from './MobileChatMenu';

/** The chats at their address. A wide window has their list in its sidebar. */
export function ChatPage() {
  const isAuthed = useAuthContext(auth => auth.isAuthenticated);
  const isCompact = useIsPageCompact();
  return (
    <View style={styles.page}>
      {isCompact ? (
        <PhoneViews isAuthed={isAuthed} />
      ) : (
        <ChatWindow isSending={false} isAuthed={isAuthed} isMobile={false} isVerySmallScreen={false} />
      )}
    </View>
  );
}

/** The phone's screens share one path here: the workspace's view state says which is in front. */
function PhoneViews({isAuthed}: {isAuthed: boolean}) {
  const view = useNavigationContext(workspace => workspace.mobileNavState.currentView);
  if (view === 'list') return <MobileChatList />;
  return (
    <View style={styles.page}>
      <ScreenLayer isCovered={view !== 'detail'}>
        <MobileChatDetail isAuthed={isAuthed} />
      </ScreenLayer>
      {view !== 'detail' && (
        <ScreenLayer>{view === 'menu' ? <MobileChatMenu /> : <MobileChatAliMenu />}</ScreenLayer>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
});
