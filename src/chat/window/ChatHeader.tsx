import BookmarkX from 'lucide-react-native/icons/bookmark-x';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import {useState} from 'react';
import {ActivityIndicator, StyleSheet, Text, View, type GestureResponderHandlers} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {dragCursor, DRAGGABLE_HEADER} from '@/device/input/holdPointer';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {isForeignChat} from '@/state/workspace/chats/isForeignChat';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {HeaderBar} from '@/ui/layout/HeaderBar';
import {Sharing} from '@/ui/icons';
import {Menu, MenuEntry, POPOVER_PANEL} from '@/ui/layers/Menu';
import {ms, palette} from '@/ui/tokens';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {InquirerLinkButton} from '../inquirer/InquirerLinkButton';
import {openChatOf} from '../openChat';
import {ProspectListButton} from '../ProspectListButton';
import {useSelectAll} from '../selection/useSelectAll';

interface ChatActionsProps {
  source: MessageSource;
  onOpenInquirer: () => void;
  onToggleProspects: () => void;
}

interface ChatHeaderProps extends ChatActionsProps {
  /** Tells whether the pointer is where the buttons are. */
  onAim: (isAiming: boolean) => void;
  selectedConvo: Conversation | null | undefined;
  inAliTm: boolean;
  dragHandlers: GestureResponderHandlers | undefined;
}

/** Names a wide chat, with what can be done with all of it. */
export function ChatHeader({selectedConvo, inAliTm, dragHandlers, onAim, ...actions}: ChatHeaderProps) {
  const {Colors} = useThemeContext();
  const chat = useNavigationContext(openChatOf) ?? selectedConvo;
  const isFavoriteMode = useNavigationContext(workspace => workspace.isFavoriteMode);
  const facts = [chat?.inquirer_company_name, chat?.inquirer_country].filter(Boolean);

  return (
    <HeaderBar
      color={Colors.GLASS_1}
      style={[DRAGGABLE_HEADER, inAliTm && dragCursor('move')]}
      {...dragHandlers}
    >
      {/* As wide as the buttons' side while there is room, so that the title stands in the middle. The page has buttons of its own there. */}
      <View style={styles.side} />
      <View style={styles.titles}>
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {chat?.name || chat?.inquirer_name || '新对话'}
        </Text>
        {facts.length > 0 && (
          <View style={styles.facts}>
            {facts.map((fact, place) => (
              <Text
                key={place}
                numberOfLines={1}
                style={[
                  styles.fact,
                  place > 0 && styles.country,
                  {backgroundColor: Colors.BG_3, color: Colors.TEXT_2},
                ]}
              >
                {fact}
              </Text>
            ))}
          </View>
        )}
      </View>
      <View
        onPointerEnter={() => onAim(true)}
        onPointerLeave={() => onAim(false)}
        style={[styles.side, styles.actions]}
      >
        {!inAliTm && (isFavoriteMode ? <FavoriteMenu /> : <ChatActions {...actions} />)}
      </View>
    </HeaderBar>
  );
}

function ChatActions({source, onOpenInquirer, onToggleProspects}: ChatActionsProps) {
  const {Colors} = useThemeContext();
  const isSharing = useSharingContext(sharing => sharing.chatSharingMode);
  const setChatSharingMode = useSharingContext(sharing => sharing.setChatSharingMode);
  const isForeign = useNavigationContext(isForeignChat);
  const selectAll = useSelectAll(source);
  const toggleSharing = () => {
    setChatSharingMode(!isSharing);
    selectAll();
  };
  return (
    <>
      <IconButton size={40} aria-label="分享对话" aria-pressed={isSharing} onPress={toggleSharing}>
        <Sharing size={ms(18)} color={isSharing ? Colors.BRAND_1 : Colors.TEXT_1} />
      </IconButton>
      {/* What the panel behind it offers is the owner's to do. */}
      {!isPureWeb() && !isForeign && <InquirerLinkButton onPress={onOpenInquirer} />}
      <ProspectListButton onPress={onToggleProspects} />
    </>
  );
}

function FavoriteMenu() {
  const {Colors} = useThemeContext();
  const groupId = useNavigationContext(workspace => workspace.selectedGroupId);
  const handleDeleteGroup = useNavigationContext(workspace => workspace.handleDeleteGroup);
  const [isOpen, setIsOpen] = useState(false);
  const [isRemoving, runRemoval] = useOneAtATime();
  if (!groupId) return null;

  const remove = () => {
    setIsOpen(false);
    void runRemoval(() => handleDeleteGroup(groupId));
  };
  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={setIsOpen}
      contentStyle={POPOVER_PANEL}
      content={
        <Menu>
          <MenuEntry icon={BookmarkX} label="取消收藏" onPress={remove} />
        </Menu>
      }
    >
      <IconButton
        size={40}
        aria-label="收藏操作"
        aria-expanded={isOpen}
        disabled={isRemoving}
        onPress={() => setIsOpen(true)}
      >
        {isRemoving ? (
          <ActivityIndicator color={Colors.BRAND_1} />
        ) : (
          <Ellipsis size={16} color={Colors.TEXT_1} />
        )}
      </IconButton>
    </GeneralPopover>
  );
}

const styles = StyleSheet.create({
  side: {flex: 1, minWidth: 76},
  actions: {flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 8, minWidth: 'auto'},
  titles: {flexShrink: 1, alignItems: 'center', maxWidth: '60%'},
  title: {maxWidth: '100%', fontSize: ms(16), lineHeight: ms(22), fontWeight: '600', color: palette.black},
  facts: {flexDirection: 'row', gap: 16, maxWidth: '100%'},
  fact: {flexShrink: 1, paddingHorizontal: 6, borderRadius: 4, fontSize: 12, lineHeight: 18},
  // A long company name gives way first.
  country: {flexShrink: 0, maxWidth: '50%'},
});
