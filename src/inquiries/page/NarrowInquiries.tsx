import {useCallback, useState} from 'react';
import {MobileChatAliMenu} from '@/chat/MobileChatAliMenu';
import {MobileChatDetail} from '@/chat/MobileChatDetail';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {ScreenLayer} from '@/ui/layout/ScreenLayer';
import {MobileTmDetail} from '../MobileTmDetail';
import {MobileTmList} from '../MobileTmList';
import {MobileTmMenu} from '../MobileTmMenu';
import type {ChatOverPage} from './useChatOverPage';

/** The phone's screens, one over the other. The workspace's view state says which is in front. */
export function NarrowInquiries({isChatOpen, setChatOpen}: ChatOverPage) {
  const view = useNavigationContext(workspace => workspace.mobileNavState.currentView);
  // The view state starts at "detail", which the chat page means; without a conversation the list shows.
  const hasConversation = useNavigationContext(workspace => workspace.selectedAliInquirer !== null);
  const [isAliMenuOpen, setAliMenuOpen] = useState(false);
  if (isAliMenuOpen && !isChatOpen) setAliMenuOpen(false);
  const openChat = useCallback(() => setChatOpen(true), [setChatOpen]);
  const showsDetail = hasConversation && (view === 'detail' || view === 'menu');

  return (
    <>
      <ScreenLayer isCovered={showsDetail || isChatOpen}>
        <MobileTmList />
      </ScreenLayer>
      {showsDetail && (
        <ScreenLayer isCovered={view === 'menu' || isChatOpen}>
          <MobileTmDetail onOpenChat={openChat} />
        </ScreenLayer>
      )}
      {showsDetail && view === 'menu' && (
        <ScreenLayer isCovered={isChatOpen}>
          <MobileTmMenu />
        </ScreenLayer>
      )}
      {isChatOpen && (
        <ScreenLayer isCovered={isAliMenuOpen}>
          <MobileChatDetail inAliChat setChatOpen={setChatOpen} setAliMenuOpen={setAliMenuOpen} />
        </ScreenLayer>
      )}
      {isAliMenuOpen && (
        <ScreenLayer>
          <MobileChatAliMenu inAliChat setMenuOpen={setAliMenuOpen} />
        </ScreenLayer>
      )}
    </>
  );
}
