import {ScrollView, StyleSheet, Text, View} from 'react-native';
import type {ChatMessage} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {firstWords} from './firstWords';

const LINE_HEIGHT = 20;
const GAP = 6;

const withoutText = ({files, type}: ChatMessage) =>
  files?.length ? '' : type === 'USER' ? '（没有文字）' : '（只有过程或卡片）';

/** Each message that goes out, by how it begins: one of them may stand far above the screen's edge. */
export function OutgoingMessages({messages}: {messages: readonly ChatMessage[]}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.column}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>{`对方将看到这 ${messages.length} 条消息：`}</Text>
      <ScrollView nestedScrollEnabled style={[styles.scroller, {backgroundColor: Colors.BG_2}]}>
        <View role="list" style={styles.list}>
          {messages.map(message => (
            <Text
              key={message.id}
              role="listitem"
              numberOfLines={2}
              style={[styles.text, {color: Colors.TEXT_1}]}
            >
              <Text style={{color: Colors.TEXT_3}}>{message.type === 'USER' ? '提问 ' : '回答 '}</Text>
              {message.files?.length ? '[图片] ' : ''}
              {firstWords(message) || withoutText(message)}
            </Text>
          ))}
        </View>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  column: {gap: 8},
  // The half line tells of more.
  scroller: {flexGrow: 0, maxHeight: 5.5 * LINE_HEIGHT + 2 * GAP + 12, borderRadius: 8},
  list: {gap: GAP, padding: 12},
  text: {fontSize: 14, lineHeight: LINE_HEIGHT},
});
