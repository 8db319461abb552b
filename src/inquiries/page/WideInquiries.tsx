import Ellipsis from 'lucide-react-native/icons/ellipsis';
import {useMemo, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useEscape} from '@/device/input/keys';
import {useOpenChat} from '@/state/destinations/useOpenChat';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {SidePanel} from '@/ui/layout/SidePanel';
import {OpenConversation} from '../conversation/OpenConversation';
import {useInquirerChat} from '../conversation/useInquirerChat';
import {useQuickActions} from '../conversation/useQuickActions';
import {useInboxNews} from '../list/useInboxNews';
import {MobileTmMenu} from '../MobileTmMenu';
import {FLOATING_CHAT_ROOM, FloatingChat} from './FloatingChat';
import type {ChatOverPage} from './useChatOverPage';

const PANEL_WIDTH = 320;
/** The conversation gives up its margins before it gets narrower, and the panel then lies over it. */
const LEAST_CONVERSATION_WIDTH = 360;
const LEAST_BESIDE_CHAT = 200;
/** On a very wide screen the two sides of a conversation stay within one glance. */
const COLUMN = {
  width: '80%',
  minWidth: LEAST_CONVERSATION_WIDTH,
  maxWidth: 1080,
  marginHorizontal: 'auto',
} as const;

/** The open conversation, with the customer's information beside it and the assistant's chat over it. */
export function WideInquiries({isChatOpen, setChatOpen}: ChatOverPage) {
  const [page, setPage] = useState({width: 0, height: 0});
  const [isPanelOpen, setIsPanelOpen] = useState(false);
  const hasConversation = useNavigationContext(workspace => workspace.selectedAliInquirer !== null);
  const [jump, isJumping] = useInquirerChat();
  const actions = useQuickActions(jump, useOpenChat(), '客户背调');
  const handleChatOpen = (text: string) =>
    isChatOpen ? setChatOpen(false) : jump(text, () => setChatOpen(true));
  const handleToggleSidebar = () => setIsPanelOpen(!isPanelOpen);
  useInboxNews();
  useEscape(isPanelOpen && !isChatOpen, () => setIsPanelOpen(false));

  const hasRoomBeside = page.width >= LEAST_CONVERSATION_WIDTH + PANEL_WIDTH;
  const width = page.width - (isPanelOpen && hasRoomBeside ? PANEL_WIDTH : 0);
  // What the buyer has written can be read, and answered, beside the chat. Once that is moved, its place is the user's.
  const [isChatMoved, setIsChatMoved] = useState(false);
  const makesRoom = isChatOpen && !isChatMoved;
  const column = useMemo(
    () => (makesRoom ? {width: Math.max(LEAST_BESIDE_CHAT, width - FLOATING_CHAT_ROOM)} : COLUMN),
    [makesRoom, width],
  );
  return (
    <View style={styles.page} onLayout={({nativeEvent}) => setPage(nativeEvent.layout)}>
      {hasConversation && <Header isPanelOpen={isPanelOpen} onTogglePanel={handleToggleSidebar} />}
      <View style={styles.body}>
        <View style={styles.page}>
          <OpenConversation
            {...actions}
            isJumping={isJumping}
            handleOpenChat={handleChatOpen}
            column={column}
          />
        </View>
        <View style={[styles.side, !hasRoomBeside && styles.overConversation]}>
          <SidePanel
            visible={isPanelOpen && hasConversation}
            label="客户信息"
            firstWidth={PANEL_WIDTH}
            minWidth={PANEL_WIDTH}
            maxWidth={PANEL_WIDTH}
            closeMs={220}
          >
            <MobileTmMenu />
          </SidePanel>
        </View>
      </View>
      {isChatOpen && (
        <FloatingChat
          page={page}
          firstRight={width}
          onMoved={setIsChatMoved}
          onClose={() => setChatOpen(false)}
        />
      )}
    </View>
  );
}

function Header({isPanelOpen, onTogglePanel}: {isPanelOpen: boolean; onTogglePanel: () => void}) {
  const {Colors} = useThemeContext();
  const inquirer = useNavigationContext(workspace => workspace.selectedAliInquirer);
  return (
    <View style={[styles.header, {borderColor: Colors.BORDER_1}]}>
      <Text role="heading" numberOfLines={1} style={[styles.title, {color: Colors.TEXT_1}]}>
        {inquirer && (inquirer.inquirer_name || `询盘人${inquirer.id}`)}
      </Text>
      <IconButton
        size={36}
        aria-label="客户信息"
        aria-expanded={isPanelOpen}
        onPress={onTogglePanel}
        style={styles.toggle}
      >
        <Ellipsis size={20} color={Colors.TEXT_1} />
      </IconButton>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  header: {
    alignItems: 'center',
    justifyContent: 'center',
    height: 48,
    paddingHorizontal: 64,
    borderBottomWidth: 1,
  },
  title: {maxWidth: '100%', fontSize: 18, lineHeight: 26, fontWeight: '600'},
  toggle: {position: 'absolute', right: 16},
  body: {flex: 1, flexDirection: 'row'},
  side: {flexDirection: 'row', boxShadow: '-4px 0 16px rgba(15, 17, 21, 0.05)'},
  overConversation: {position: 'absolute', top: 0, right: 0, bottom: 0},
});
