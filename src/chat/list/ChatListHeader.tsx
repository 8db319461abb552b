import {MessageCirclePlus, Search, X} from 'lucide-react-native';
import {StyleSheet, Text, TextInput, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';
import type {MobileNavigation} from '@/workspace/navigate';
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
        minHeight={ms(45)}
        customContent={<SearchRow query={query} onSearch={onSearch} />}
      />
    );
  }
  return (
    <GeneralMobileHeader
      title="对话"
      titleStyle={styles.title}
      showBackButton={false}
      blurIntensity={999}
      minHeight={ms(45)}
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

function SearchRow({query, onSearch}: {query: string} & Pick<ChatListHeaderProps, 'onSearch'>) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.searchRow}>
      <View style={[styles.field, {backgroundColor: Colors.BG_3}]}>
        <Search size={ms(16)} color={Colors.TEXT_2} />
        <TextInput
          aria-label="搜索对话"
          autoFocus
          value={query}
          onChangeText={onSearch}
          placeholder="搜索消息、询盘人、公司..."
          placeholderTextColor={Colors.TEXT_2}
          returnKeyType="search"
          style={[styles.input, {color: Colors.TEXT_1}]}
        />
        {query !== '' && (
          <GeneralPressable aria-label="清空" onPress={() => onSearch('')} style={styles.clear}>
            <X size={ms(16)} color={Colors.TEXT_2} />
          </GeneralPressable>
        )}
      </View>
      <GeneralPressable hoverType="opacity" onPress={() => onSearch(undefined)} style={styles.cancel}>
        <Text style={[styles.cancelText, {color: Colors.TEXT_1}]}>取消</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  title: {fontWeight: 'bold'},
  button: {width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22},
  searchRow: {flex: 1, flexDirection: 'row', alignItems: 'center', gap: ms(4)},
  field: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(8),
    height: 44,
    paddingLeft: ms(14),
    borderRadius: 22,
  },
  input: {flex: 1, minWidth: 0, height: 44, padding: 0, fontSize: font.sm, outlineWidth: 0},
  clear: {width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22},
  cancel: {
    minWidth: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: ms(4),
  },
  cancelText: {fontSize: font.sm, lineHeight: ms(20)},
});
