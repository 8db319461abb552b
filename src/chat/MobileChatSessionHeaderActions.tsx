import {StyleSheet, View} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import {CHAT_INQUIRER_VIEW} from '@/state/workspace/mobileViews';
import {ms} from '@/ui/tokens';
import type {MobileNavigation} from '@/navigation/navigate';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {isChatClosed} from '@/state/workspace/chats/isForeignChat';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOpenProspectList} from '@/state/destinations/useOpenProspectList';
import {InquirerLinkButton} from './inquirer/InquirerLinkButton';
import {openChatOf} from './openChat';
import {ProspectListButton} from './ProspectListButton';

const UNNAMED_CARD = '潜客列表';

export interface MobileChatSessionHeaderActionsProps {
  navigation?: MobileNavigation;
  /** The chat lies over the inquiry page, which shows its inquirer menu by a flag of its own. */
  inAliChat?: boolean;
  setAliMenuOpen?: (isOpen: boolean) => void;
  /** "absolute" lays the buttons over the right end of their host. */
  layout?: 'inline' | 'absolute';
}

function chatCardNameOf(workspace: NavigationContext): string {
  const chat = openChatOf(workspace);
  const name: unknown = chat?.chat_card_name ?? chat?.chat_card_title ?? chat?.name;
  return (typeof name === 'string' && name.trim()) || UNNAMED_CARD;
}

/** What a narrow chat header offers: the chat's inquirer, and its companies. */
export function MobileChatSessionHeaderActions({
  navigation,
  inAliChat = false,
  setAliMenuOpen,
  layout = 'inline',
}: MobileChatSessionHeaderActionsProps) {
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);
  const name = useNavigationContext(chatCardNameOf);
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  // What the menu behind the button offers is the owner's to do.
  const isClosed = useNavigationContext(isChatClosed);
  const openProspectList = useOpenProspectList(navigation);

  const handleOpenAliMenu = () => {
    if (inAliChat) return setAliMenuOpen?.(true);
    navigation?.navigate(MOBILE_ROUTES.CHAT.ALI_MENU);
    setMobileNavState(CHAT_INQUIRER_VIEW);
  };

  const handleOpenChatCard = (chatCardId: number) => openProspectList({chatCardId, chatId, name});

  return (
    <View style={[styles.row, layout === 'absolute' && styles.overHost]}>
      {!isPureWeb() && !isClosed && <InquirerLinkButton onPress={handleOpenAliMenu} />}
      <ProspectListButton onPress={handleOpenChatCard} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(8)},
  overHost: {position: 'absolute', right: 12, zIndex: 12},
});
