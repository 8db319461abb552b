import MessageCirclePlus from 'lucide-react-native/icons/message-circle-plus';
import {StyleSheet, Text, View} from 'react-native';
import {EmailNav} from '@/email/EmailNav';
import {AliTmNav} from '@/inquiries/AliTmNav';
import {ViewedMemberFilter} from '@/org/ViewedMemberFilter';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isOrgAdminUser, isReadingOthers} from '@/state/workspace/roles';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {OfflineLine} from '@/ui/states/OfflineLine';
import type {AreaId} from '../../areas';
import {ChatNav} from './ChatNav';
import {FileNav} from './FileNav';
import {InboxStatusBar, RefreshInquirersButton} from './InquiryControls';
import {SearchField} from './SearchField';

const SEARCH_HINTS: Partial<Record<AreaId, string>> = {
  chat: '搜索消息、询盘人、公司...',
  file: '搜索文件...',
};

interface ListPanelProps {
  area: AreaId;
  searchText: string;
  onSearch: (text: string) => void;
  onNewChat?: () => void;
}

/** The list of the active area, under what it is searched and filtered with. */
export function ListPanel({area, searchText, onSearch, onNewChat}: ListPanelProps) {
  return (
    <View style={styles.panel}>
      {area !== 'email' && (
        <View style={styles.header}>
          {area === 'chat' && <MemberPicker placeholder="查看其他成员对话" />}
          {area === 'file' && <MemberPicker placeholder="查看其他成员文件" />}
          {area === 'chat' && onNewChat && <NewChatButton onPress={onNewChat} />}
          {area === 'ali' && <InboxStatusBar />}
          <View style={styles.searchRow}>
            <SearchField
              text={searchText}
              placeholder={SEARCH_HINTS[area] ?? '搜索询盘人...'}
              onChange={onSearch}
            />
            {area === 'ali' && <RefreshInquirersButton />}
          </View>
        </View>
      )}
      <View style={styles.panel}>
        <ScreenBoundary subject={area}>
          {area === 'chat' && <ChatNav searchText={searchText} />}
          {area === 'email' && <EmailNav />}
          {area === 'file' && <FileNav searchText={searchText} />}
          {area === 'ali' && <AliTmNav searchText={searchText} />}
        </ScreenBoundary>
        <OfflineLine />
      </View>
    </View>
  );
}

function MemberPicker({placeholder}: {placeholder: string}) {
  const isOrgAdmin = useNavigationContext(({userInfo}) => isOrgAdminUser(userInfo));
  return isOrgAdmin && <ViewedMemberFilter placeholder={placeholder} />;
}

function NewChatButton({onPress}: {onPress: () => void}) {
  const {Colors} = useThemeContext();
  const isReadOnly = useNavigationContext(isReadingOthers);
  if (isReadOnly) return null;
  return (
    <GeneralPressable onPress={() => onPress()} style={[styles.newChat, {backgroundColor: Colors.BG_1}]}>
      <MessageCirclePlus size={20} color={Colors.TEXT_1} strokeWidth={1.6} />
      <Text style={[styles.newChatText, {color: Colors.TEXT_1}]}>新对话</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1},
  header: {gap: 8, paddingTop: 4, paddingHorizontal: 8, paddingBottom: 8},
  searchRow: {flexDirection: 'row', gap: 8},
  newChat: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    height: 36,
    borderRadius: 18,
    boxShadow: '0 0 0 1px rgba(15, 17, 21, 0.04), 0 1px 4px rgba(15, 17, 21, 0.1)',
  },
  newChatText: {fontSize: 14, fontWeight: '500'},
});
