import {useMemo} from 'react';
import {FlatList, StyleSheet, Text, View} from 'react-native';
import {UNNAMED_INQUIRER} from '@/chat/inquirer/inquirerFields';
import type {InquiryMessage} from '@/state/workspace/inquiries/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {SearchRow} from '@/ui/controls/SearchRow';
import {font, ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {withoutImages} from '../bubble/cardLines';

interface MessageSearchProps {
  messages: readonly InquiryMessage[];
  inquirerName: string | undefined;
  query: string;
  /** Undefined ends the search. */
  onSearch: (query: string | undefined) => void;
  onPick: (message: InquiryMessage) => void;
}

/** Finds a text among the messages that are loaded. */
export function MessageSearch({messages, inquirerName, query, onSearch, onPick}: MessageSearchProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const found = useMemo(() => {
    const sought = query.trim().toLowerCase();
    return sought
      ? messages.filter(({content}) => withoutImages(content).toLowerCase().includes(sought))
      : [];
  }, [messages, query]);

  return (
    <>
      <View style={styles.bar}>
        <SearchRow query={query} onSearch={onSearch} label="搜索聊天内容" placeholder="搜索聊天内容" />
      </View>
      <FlatList
        data={found}
        keyExtractor={message => String(message.id ?? message.ali_message_id)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{paddingBottom: bottom}}
        ListEmptyComponent={<EmptyNote text={query ? '未找到结果' : '输入关键字以搜索'} />}
        renderItem={({item}) => (
          <GeneralPressable onPress={() => onPick(item)} style={styles.result}>
            <InquirerAvatar name={inquirerName} size={ms(40)} />
            <View style={styles.texts}>
              <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
                {item.name || inquirerName || UNNAMED_INQUIRER}
              </Text>
              <Text style={[styles.content, {color: Colors.TEXT_2}]}>{withoutImages(item.content)}</Text>
            </View>
          </GeneralPressable>
        )}
      />
    </>
  );
}

const styles = StyleSheet.create({
  bar: {flexDirection: 'row', paddingHorizontal: ms(16), paddingBottom: ms(8)},
  result: {flexDirection: 'row', gap: ms(12), paddingHorizontal: ms(16), paddingVertical: ms(12)},
  texts: {flex: 1, minWidth: 0},
  name: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '500'},
  content: {fontSize: font.sm, lineHeight: ms(20)},
});
