import {useState, type ReactNode} from 'react';
import {StyleSheet, View, type GestureResponderHandlers} from 'react-native';
import {useStore} from 'zustand';
import {useOwnBackStep} from '@/device/input/systemBack';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatId} from '@/state/chat/types';
import type {Conversation} from '@/state/workspace/types';
import {HEADER_BAR_HEIGHT} from '@/ui/layout/HeaderBar';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {useResponsive} from '@/ui/responsive';
import {lazyComponent} from '@/ui/lazyComponent';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {SidePanel} from '@/ui/layout/SidePanel';
import {ChatSessionSidebar, INQUIRER_PANEL_WIDTH} from '../inquirer/ChatSessionSidebar';
import type {InquirerLink} from '../inquirer/useInquirerLink';
import {panelRoom} from '../panel/panelRoom';
import {useChatPanel} from '../panel/useChatPanel';
import {ChatHeader} from './ChatHeader';
import {Offers} from '../empty/Offers';

const ChatTabs = lazyComponent(async () => (await import('../panel/ChatTabs')).default, {
  Waiting: () => <LoadingComponent isModal={false} />,
});

interface WideFrameProps {
  chatId: ChatId;
  /** Names the chat or the favourite that is shown. */
  identity: string;
  source: MessageSource;
  selectedConvo: Conversation | null | undefined;
  isEmpty: boolean;
  /** The messages are on their way, or some are being picked: no moment for offers. */
  isBusy: boolean;
  isSending: boolean;
  inAliTm: boolean;
  dragHandlers: GestureResponderHandlers | undefined;
  link: InquirerLink;
  /** The chat's column, which has a place for the offers. */
  children: (offers: ReactNode) => ReactNode;
}

/** What a wide window has around its messages: the header, the panels at the side, and the offers. */
export function WideFrame({
  chatId,
  identity,
  source,
  isEmpty,
  isBusy,
  isSending,
  link,
  children,
  ...header
}: WideFrameProps) {
  const {width: windowWidth} = useResponsive();
  const [room = windowWidth, setRoom] = useState<number>();
  // Holds for what was shown when it was opened, so that any other chat finds it closed.
  const [inquirerShownFor, setInquirerShownFor] = useState<string>();
  if (inquirerShownFor !== undefined && inquirerShownFor !== identity) setInquirerShownFor(undefined);
  const isInquirerOpen = inquirerShownFor === identity;
  const closeInquirer = () => setInquirerShownFor(undefined);

  const {coversChat, ...widths} = panelRoom(windowWidth, room - (isInquirerOpen ? INQUIRER_PANEL_WIDTH : 0));
  const {store, comeAlongTo, toggleChatCardPanel, setAiming} = useChatPanel(
    {chatId, source, opensByItself: !header.inAliTm},
    coversChat,
  );
  const isPanelOpen = useStore(store, panel => panel.isOpen);
  const hasTabs = useStore(store, panel => panel.tabs.length > 0);
  // Where two panels leave nothing to the chat, the tabs wait for the inquirer's to close.
  const isPanelShown = isPanelOpen && !(isInquirerOpen && coversChat);
  useOwnBackStep(store.getState().closePanel, isPanelShown && coversChat);

  return (
    <View style={styles.row}>
      {/* Only a panel needs the measure. Without one, a drag of the sidebar draws nothing here. */}
      {(isPanelOpen || isInquirerOpen) && (
        <View
          style={styles.measure}
          onLayout={({nativeEvent}) => setRoom(nativeEvent.layout.width || undefined)}
        />
      )}
      <View style={styles.chat}>
        {(!isEmpty || header.inAliTm) && (
          <ChatHeader
            {...header}
            source={source}
            onAim={setAiming}
            onOpenInquirer={() => setInquirerShownFor(identity)}
            onToggleProspects={() => {
              if (isPanelOpen === isPanelShown) toggleChatCardPanel();
              if (coversChat) closeInquirer();
            }}
          />
        )}
        {children(!isBusy && !isPanelOpen && <Offers isEmpty={isEmpty} />)}
      </View>
      <ChatSessionSidebar isOpen={isInquirerOpen} link={link} onCloseSidebar={closeInquirer} />
      <View
        style={[
          styles.panel,
          coversChat && !isInquirerOpen && styles.overChat,
          coversChat && header.inAliTm && styles.underHeader,
        ]}
      >
        {/* The tabs of a chat that was left are gone at once, and their panel with them. */}
        <SidePanel visible={isPanelShown} label="侧边面板" closeMs={hasTabs ? undefined : 0} {...widths}>
          <ScreenBoundary subject={identity}>
            <ChatTabs
              store={store}
              chatId={chatId}
              source={source}
              mode="normal"
              isSending={isSending}
              onAsk={comeAlongTo}
            />
          </ScreenBoundary>
        </SidePanel>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flex: 1, flexDirection: 'row', overflow: 'hidden'},
  measure: {position: 'absolute', left: 0, right: 0, height: 1},
  chat: {flex: 1, minWidth: 0},
  panel: {flexDirection: 'row'},
  // A floating chat is moved and closed by its header.
  underHeader: {top: HEADER_BAR_HEIGHT},
  overChat: {position: 'absolute', top: 0, right: 0, bottom: 0, boxShadow: '0 0 24px rgba(15, 17, 21, 0.12)'},
});
