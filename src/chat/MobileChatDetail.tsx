import type {LucideIcon} from 'lucide-react-native';
import BriefcaseBusiness from 'lucide-react-native/icons/briefcase-business';
import IdCard from 'lucide-react-native/icons/id-card';
import X from 'lucide-react-native/icons/x';
import {StyleSheet, Text, View} from 'react-native';
import {useOwnBackStep} from '@/device/input/systemBack';
import {OrgInvitationModal} from '@/org/OrgInvitationModal';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {Return} from '@/ui/icons';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {font, ms, palette} from '@/ui/tokens';
import type {MobileNavigation} from '@/navigation/navigate';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsInFront} from '@/navigation/useIsInFront';
import {ChatWindow} from './ChatWindow';
import {HeaderPointsBadge} from './HeaderPointsBadge';
import {MobileChatSessionHeaderActions} from './MobileChatSessionHeaderActions';
import {openChatOf} from './openChat';
import {PhoneBindingNotice} from './PhoneBindingNotice';
import {useBackToList} from './useBackToList';
import {useStopPicking} from './selection/useStopPicking';

interface ChatHeaderProps {
  navigation?: MobileNavigation;
  /** The chat lies over the inquiry page, which shows it and its menu by flags of its own. */
  inAliChat?: boolean;
  setChatOpen?: (isOpen: boolean) => void;
  setAliMenuOpen?: (isOpen: boolean) => void;
}

export interface MobileChatDetailProps extends ChatHeaderProps {
  isSending?: boolean;
  isAuthed?: boolean;
  isMobile?: boolean;
}

/** The phone's chat screen: the chat that is selected in the workspace, under its title. */
export function MobileChatDetail({
  isSending = false,
  isAuthed = true,
  isMobile = true,
  ...header
}: MobileChatDetailProps) {
  const {navigation} = header;
  const isSharing = useSharingContext(sharing => sharing.chatSharingMode);
  return (
    <View style={styles.screen}>
      {isSharing ? <SelectionHeader /> : <ChatHeader {...header} />}
      <ChatWindow
        isSending={isSending}
        isAuthed={isAuthed}
        isMobile={isMobile}
        isVerySmallScreen={false}
        mobileNavigation={navigation}
      />
      <Invitation />
      <PhoneBindingNotice navigation={navigation} />
    </View>
  );
}

const lastSides = {width: 0};

function ChatHeader({setChatOpen, ...actions}: ChatHeaderProps) {
  const {navigation, inAliChat} = actions;
  const title = useNavigationContext(workspace => {
    const chat = openChatOf(workspace);
    if (workspace.isAdmin && !inAliChat && !isCreatedChat(chat?.id)) return '对话';
    return chat ? chat.name || chat.inquirer_name || `对话${chat.id}` : '新对话';
  });
  const company = useNavigationContext(workspace => workspace.selectedConversation?.inquirer_company_name);
  const country = useNavigationContext(workspace => workspace.selectedConversation?.inquirer_country);
  const backToList = useBackToList(navigation);

  const backToInquirer = () => {
    navigation?.goBack();
    setChatOpen?.(false);
  };

  return (
    <GeneralMobileHeader
      title={title}
      titleNumberOfLines={2}
      subtitle={
        (company || country) && (
          <View style={styles.facts}>
            {company && <Fact icon={BriefcaseBusiness} text={company} />}
            {country && <Fact icon={IdCard} text={country} />}
          </View>
        )
      }
      backIcon={inAliChat ? <BackToInquirer /> : undefined}
      onBackPress={inAliChat ? backToInquirer : backToList}
      leftActions={
        <HeaderPointsBadge
          failureText="[MobileChatDetail] Failed to open credit page:"
          navigation={navigation}
        />
      }
      rightActions={<MobileChatSessionHeaderActions {...actions} />}
      lastSides={lastSides}
      blurIntensity={999}
    />
  );
}

function BackToInquirer() {
  const name = useNavigationContext(workspace => workspace.selectedAliInquirer?.inquirer_name);
  return (
    <View style={styles.fact}>
      <Return />
      <InquirerAvatar name={name} fallback="I" size={24} />
    </View>
  );
}

function Fact({icon: FactIcon, text}: {icon: LucideIcon; text: string}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.fact}>
      <FactIcon size={ms(14)} color={Colors.TEXT_2} style={styles.factIcon} />
      <Text numberOfLines={1} style={[styles.factText, {color: Colors.TEXT_2}]}>
        {text}
      </Text>
    </View>
  );
}

/** While messages are picked, the way back leads out of picking and not out of the chat. */
function SelectionHeader() {
  const {Colors} = useThemeContext();
  const count = useNavigationContext(workspace => workspace.selectedMessages.length);
  const stopPicking = useStopPicking();
  useOwnBackStep(stopPicking, useIsInFront());

  return (
    <GeneralMobileHeader
      title={`已选择${count}条消息`}
      backIcon={
        <View style={[styles.cross, {backgroundColor: Colors.BG_3}]}>
          <X size={ms(16)} color={Colors.TEXT_1} />
        </View>
      }
      onBackPress={stopPicking}
      blurIntensity={999}
    />
  );
}

/** The chat stays mounted under other screens, where its question must not come up. */
function Invitation() {
  const isInFront = useIsInFront();
  const userInfo = useNavigationContext(workspace => workspace.userInfo);
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  const {phone, org_status: status, org_id: orgId, org_name: orgName} = userInfo ?? {};
  if (typeof orgId !== 'number') return null;
  return (
    <OrgInvitationModal
      visible={isInFront && Boolean(phone) && status === 'pending'}
      orgId={orgId}
      orgName={orgName ?? ''}
      onCompleted={() => void refreshUserInfo()}
    />
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  facts: {width: '100%', flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: ms(8)},
  fact: {flexDirection: 'row', alignItems: 'center', gap: ms(4), maxWidth: '100%'},
  factIcon: {flexShrink: 0},
  factText: {flexShrink: 1, fontSize: font.sm, lineHeight: ms(20)},
  cross: {
    width: ms(24),
    height: ms(24),
    borderRadius: ms(12),
    alignItems: 'center',
    justifyContent: 'center',
  },
});
