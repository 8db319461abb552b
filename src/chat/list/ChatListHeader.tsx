import {MessageCirclePlus, Search} from 'lucide-react-native';
import {StyleSheet} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {SearchRow} from '@/ui/controls/SearchRow';
import {ms} from '@/ui/tokens';
import type {MobileNavigation} from '@/navigation/navigate';
import {HeaderPointsBadge} from '../HeaderPointsBadge';

export interface ChatListHeaderProps {
  /** Undefined while nothing is searched for. */
  query: string | undefined;
  onSearch: (query: string | undefined) => void;
  onNewChat: () => void;
  navigation?: MobileNavigation;
}

export function ChatListHeader({query, onSearch, onNewChat, navigation}: ChatListHeaderProps) {
  const {Colors} = useThemeContext();
  if (query !== undefined) {
    return (
      <GeneralMobileHeader
        blurIntensity={999}
        minHeight={TAB_HEADER_HEIGHT}
        customContent={
          <SearchRow
            query={query}
            onSearch={onSearch}
            label="搜索对话"
            placeholder="搜索消息、询盘人、公司..."
          />
        }
      />
    );
  }
  return (
    <GeneralMobileHeader
      title="对话"
      titleStyle={styles.title}
      showBackButton={false}
      blurIntensity={999}
      minHeight={TAB_HEADER_HEIGHT}
      leftActions={
        <HeaderPointsBadge
          failureText="[MobileChatList] Failed to open credit page:"
          navigation={navigation}
        />
      }
      rightActions={
        <>
          <GeneralPressable aria-label="搜索" onPress={() => onSearch('')} style={styles.button}>
            <Search size={ms(22)} color={Colors.TEXT_1} />
          </GeneralPressable>
          <GeneralPressable aria-label="新对话" onPress={onNewChat} style={styles.button}>
            <MessageCirclePlus size={ms(22)} color={Colors.TEXT_1} />
          </GeneralPressable>
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  title: {fontWeight: 'bold'},
  button: {width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22},
});
