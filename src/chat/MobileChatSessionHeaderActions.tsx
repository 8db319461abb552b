import {StyleSheet, Text, View} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import {CHAT_INQUIRER_VIEW} from '@/state/workspace/mobileViews';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {countCompaniesOfList} from '@/messages/cards/companiesPerList';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Building04} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import type {MobileNavigation} from '@/navigation/navigate';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {useOpenProspectList} from '@/state/destinations/useOpenProspectList';
import {InquirerLinkButton} from './inquirer/InquirerLinkButton';

const UNNAMED_CARD = '潜客列表';

export interface MobileChatSessionHeaderActionsProps {
  navigation?: MobileNavigation;
  /** The chat lies over the inquiry page, which shows its inquirer menu by a flag of its own. */
  inAliChat?: boolean;
  setAliMenuOpen?: (isOpen: boolean) => void;
  /** "absolute" lays the buttons over the right end of their host. */
  layout?: 'inline' | 'absolute';
}

/** The list of chats is read anew while an answer runs; the selected record stays as it was opened. */
const openChatOf = ({conversations, selectedConversation}: NavigationContext): Conversation | null =>
  conversations.find(({id}) => id === selectedConversation?.id) ?? selectedConversation;

function chatCardIdOf(workspace: NavigationContext): number | undefined {
  const id = Number(openChatOf(workspace)?.chat_card_id);
  return Number.isFinite(id) && id > 0 ? id : undefined;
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

  const openInquirerMenu = () => {
    if (inAliChat) return setAliMenuOpen?.(true);
    navigation?.navigate(MOBILE_ROUTES.CHAT.ALI_MENU);
    setMobileNavState(CHAT_INQUIRER_VIEW);
  };

  return (
    <View style={[styles.row, layout === 'absolute' && styles.overHost]}>
      {!isPureWeb() && <InquirerLinkButton onPress={openInquirerMenu} />}
      <ProspectListButton navigation={navigation} />
    </View>
  );
}

/** Leads from a chat to the companies that the assistant found in it. */
function ProspectListButton({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const chatCardId = useNavigationContext(chatCardIdOf);
  const name = useNavigationContext(chatCardNameOf);
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const openProspectList = useOpenProspectList(navigation);
  const count = useCustomerContext(({companies}) =>
    chatCardId === undefined ? 0 : countCompaniesOfList(companies, chatCardId),
  );
  if (chatCardId === undefined) return null;

  const openChatCard = () => {
    if (chatId) openProspectList({chatCardId, chatId, name});
  };

  return (
    <GeneralPressable aria-label="打开潜客列表" hitSlop={4} onPress={openChatCard} style={styles.button}>
      <Building04 size={ms(24)} color={Colors.TEXT_1} />
      {count > 0 && (
        <View style={[styles.badge, {backgroundColor: Colors.BRAND_1}]}>
          <Text style={[styles.count, count > 9 && styles.longCount]}>{count > 99 ? '99+' : count}</Text>
        </View>
      )}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(8)},
  overHost: {position: 'absolute', right: 12, zIndex: 12},
  button: {width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 20},
  badge: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 2,
    borderRadius: 9,
    borderWidth: 1,
    borderColor: '#ffffff',
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: {fontSize: 12, lineHeight: 14, color: '#ffffff', fontVariant: ['tabular-nums']},
  longCount: {fontSize: 10},
});
