import {FlatList, StyleSheet, Text, View} from 'react-native';
import {UNNAMED_INQUIRER} from '@/chat/inquirer/inquirerFields';
import {searchFormOf} from '@/core/text';
import {useOneTalkLoginState} from '@/onetalk/loginState';
import {hasOlderMessages} from '@/state/workspace/inquiries/messageLoads';
import {messageKeyOf} from '@/state/workspace/inquiries/messageRows';
import type {InquiryMessage} from '@/state/workspace/inquiries/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {SearchRow} from '@/ui/controls/SearchRow';
import {font, ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {StatusLine} from '@/ui/states/StatusLine';
import {textsOf} from '../bubble/payload';
import {useWholeConversation} from './useWholeConversation';

interface MessageSearchProps {
  inquirerName: string | undefined;
  query: string;
  /** Undefined ends the search. */
  onSearch: (query: string | undefined) => void;
  onPick: (message: InquiryMessage) => void;
}

/** Finds a text in the open conversation. */
export function MessageSearch({inquirerName, query, onSearch, onPick}: MessageSearchProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const writers = {
    SELLER: {name: useOneTalkLoginState().name, letter: 'S', unnamed: '我'},
    BUYER: {name: inquirerName, letter: 'U', unnamed: UNNAMED_INQUIRER},
  };
  const messages = useNavigationContext(workspace => workspace.aliMessages);
  const sought = searchFormOf(query);
  const isSearching = useWholeConversation(sought);
  const isWhole = useNavigationContext(
    workspace => workspace.aliConversation === 'here' && !hasOlderMessages(workspace),
  );
  const nothing = sought && !isWhole ? '已读取的消息中未找到结果' : '未找到结果';
  const says = (text: string) => searchFormOf(text).includes(sought);
  const found = sought ? messages.filter(message => textsOf(message).some(says)) : [];

  return (
    <>
      <View style={styles.bar}>
        <SearchRow query={query} onSearch={onSearch} label="搜索聊天内容" placeholder="搜索聊天内容" />
      </View>
      <FlatList
        data={found}
        keyExtractor={messageKeyOf}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{paddingBottom: bottom}}
        ListEmptyComponent={
          isSearching ? undefined : <EmptyNote text={query ? nothing : '输入关键字以搜索'} />
        }
        ListFooterComponent={
          isSearching ? <StatusLine isBusy text="正在查找更早的消息..." style={styles.more} /> : undefined
        }
        renderItem={({item}) => {
          const {name, letter, unnamed} = writers[item.type];
          return (
            <GeneralPressable onPress={() => onPick(item)} style={styles.result}>
              <InquirerAvatar name={item.name || name} fallback={letter} size={ms(40)} />
              <View style={styles.texts}>
                <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
                  {item.name || name || unnamed}
                </Text>
                <Text style={[styles.content, {color: Colors.TEXT_2}]}>{textsOf(item).find(says)}</Text>
              </View>
            </GeneralPressable>
          );
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  bar: {flexDirection: 'row', paddingHorizontal: ms(16), paddingBottom: ms(8)},
  more: {height: ms(52)},
  result: {flexDirection: 'row', gap: ms(12), paddingHorizontal: ms(16), paddingVertical: ms(12)},
  texts: {flex: 1, minWidth: 0},
  name: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '500'},
  content: {fontSize: font.sm, lineHeight: ms(20)},
});
