import {useCallback, useState, type PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {MobileChatAliMenu} from '@/chat/MobileChatAliMenu';
import {MobileChatDetail} from '@/chat/MobileChatDetail';
import {useOutOfReach} from '@/device/repairs/hiddenPage';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {MobileTmDetail} from '../MobileTmDetail';
import {MobileTmList} from '../MobileTmList';
import {MobileTmMenu} from '../MobileTmMenu';
import type {ChatOverPage} from './useChatOverPage';
import {useHasConversation} from './useHasConversation';

/** The phone's screens, one over the other. The workspace's view state says which is in front. */
export function NarrowInquiries({isChatOpen, setChatOpen}: ChatOverPage) {
  const view = useNavigationContext(workspace => workspace.mobileNavState.currentView);
  // The view state starts at "detail", which the chat page means; without a conversation the list shows.
  const hasConversation = useHasConversation();
  const [isAliMenuOpen, setAliMenuOpen] = useState(false);
  if (isAliMenuOpen && !isChatOpen) setAliMenuOpen(false);
  const openChat = useCallback(() => setChatOpen(true), [setChatOpen]);
  const showsDetail = hasConversation && (view === 'detail' || view === 'menu');

  return (
    <>
      <Layer isCovered={showsDetail || isChatOpen}>
        <MobileTmList />
      </Layer>
      {showsDetail && (
        <Layer isCovered={view === 'menu' || isChatOpen}>
          <MobileTmDetail onOpenChat={openChat} />
        </Layer>
      )}
      {showsDetail && view === 'menu' && (
        <Layer isCovered={isChatOpen}>
          <MobileTmMenu />
        </Layer>
      )}
      {isChatOpen && (
        <Layer isCovered={isAliMenuOpen}>
          <MobileChatDetail inAliChat setChatOpen={setChatOpen} setAliMenuOpen={setAliMenuOpen} />
        </Layer>
      )}
      {isAliMenuOpen && (
        <Layer isCovered={false}>
          <MobileChatAliMenu inAliChat setMenuOpen={setAliMenuOpen} />
        </Layer>
      )}
    </>
  );
}

function Layer({isCovered, children}: PropsWithChildren<{isCovered: boolean}>) {
  const reach = useOutOfReach(isCovered);
  return (
    <View {...reach} aria-hidden={isCovered} style={StyleSheet.absoluteFill}>
      {children}
    </View>
  );
}
