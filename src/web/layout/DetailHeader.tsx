import type {LucideIcon} from 'lucide-react-native';
import BriefcaseBusiness from 'lucide-react-native/icons/briefcase-business';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import IdCard from 'lucide-react-native/icons/id-card';
import {StyleSheet, Text, View} from 'react-native';
import {MobileChatSessionHeaderActions} from '@/chat/MobileChatSessionHeaderActions';
import {AliTmStatusMenu} from '@/inquiries/AliTmStatusMenu';
import {useStepBack} from '@/navigation/place/useStepBack';
import {getAvatarBackgroundColor} from '@/state/workspace/avatar';
import {CHAT_DETAIL_VIEW, LIST_VIEW} from '@/state/workspace/mobileViews';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import type {AreaId} from '../areas';

type ActiveTab = AreaId | '';

function getMobileTitleName(tab: ActiveTab, workspace: NavigationContext): string {
  const {
    mobileNavState,
    selectedConversation: chat,
    selectedFile: file,
    selectedAliInquirer: inquirer,
  } = workspace;
  switch (tab) {
    case 'chat':
      if (mobileNavState.currentView !== 'detail') return '对话信息';
      return chat?.name || chat?.inquirer_name || `对话${chat?.id ?? ''}`;
    case 'ali':
      return inquirer?.inquirer_name || `询盘人${inquirer?.id ?? ''}`;
    case 'profile':
      return '我的';
    case 'file':
      return file?.meta.file_name || `文件${file?.id ?? ''}`;
    default:
      return '详情';
  }
}

function getMobileTitleButtons(tab: ActiveTab) {
  if (tab === 'chat') return <MobileChatSessionHeaderActions />;
  if (tab !== 'ali') return null;
  return (
    <AliTmStatusMenu
      getAvatarBackgroundColor={getAvatarBackgroundColor}
      menuAlignment="right"
      containerStyle={styles.status}
    />
  );
}

/** Title and way back for a page that brings none to the desktop shell's narrow window. */
export function DetailHeader({activeTab}: {activeTab: ActiveTab}) {
  const {Colors} = useThemeContext();
  const view = useNavigationContext(workspace => workspace.mobileNavState.currentView);
  const title = useNavigationContext(workspace => getMobileTitleName(activeTab, workspace));
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  const stepBack = useStepBack();
  if (view === 'list') return null;

  const isDetail = view === 'detail';
  const buttons = isDetail && getMobileTitleButtons(activeTab);

  function goBack() {
    if (isDetail && activeTab === 'chat') void refreshConversations(false);
    if (isDetail && activeTab === 'file') void refreshFiles();
    stepBack(() => setMobileNavState(isDetail ? LIST_VIEW : CHAT_DETAIL_VIEW));
  }

  return (
    <View style={[styles.header, {borderColor: Colors.BORDER_1}]}>
      <GeneralPressable aria-label="返回" onPress={goBack} style={styles.side}>
        <ChevronLeft size={20} color={Colors.TEXT_1} />
      </GeneralPressable>
      <View style={styles.middle}>
        <Text role="heading" numberOfLines={1} style={[styles.title, {color: Colors.TEXT_1}]}>
          {title}
        </Text>
        {isDetail && activeTab === 'chat' && <ChatChips />}
      </View>
      <View style={styles.side} />
      {buttons && <View style={styles.buttons}>{buttons}</View>}
    </View>
  );
}

function ChatChips() {
  const company = useNavigationContext(workspace => workspace.selectedConversation?.company_name);
  const position = useNavigationContext(workspace => workspace.selectedConversation?.inquirer_position);
  if (!company && !position) return null;
  return (
    <View style={styles.chips}>
      {!!company && <Chip icon={BriefcaseBusiness} text={company} />}
      {!!position && <Chip icon={IdCard} text={position} />}
    </View>
  );
}

function Chip({icon: ChipIcon, text}: {icon: LucideIcon; text: string}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.chip}>
      <ChipIcon size={14} color={Colors.TEXT_2} />
      <Text numberOfLines={1} style={[styles.chipText, {color: Colors.TEXT_2}]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 45,
    paddingHorizontal: 8,
    borderBottomWidth: 1,
  },
  side: {width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 20},
  middle: {flex: 1, alignItems: 'center', gap: 2, paddingVertical: 4},
  title: {width: '60%', fontSize: 16, fontWeight: '600', textAlign: 'center'},
  chips: {flexDirection: 'row', gap: 8, maxWidth: '100%'},
  chip: {flexDirection: 'row', alignItems: 'center', gap: 4, flexShrink: 1},
  chipText: {fontSize: 12, flexShrink: 1},
  status: {flexDirection: 'row', gap: 8, paddingHorizontal: 4},
  buttons: {position: 'absolute', top: 0, right: 12, bottom: 0, justifyContent: 'center'},
});
