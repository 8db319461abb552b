import {use} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {ChatMessage} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {ReadOnlyContext} from './ReadOnlyContext';

/** With what helps whoever has asked. */
const FAILURES: Partial<Record<ChatMessage['type'], [failure: string, advice: string]>> = {
  ERROR: ['内容生成失败', '，请重试'],
  VIOLATION: ['内容违规', '，请检查您输入的图像或文本'],
};

/** Says why there is no proper answer. */
export function FailureNote({type}: Pick<ChatMessage, 'type'>) {
  const {getColor} = useThemeContext();
  const isReadOnly = use(ReadOnlyContext);
  const [failure, advice] = FAILURES[type] ?? [];
  return failure ? (
    <Text style={[styles.failure, {color: getColor('message_retry_bg')}]}>
      {isReadOnly ? failure : failure + advice}
    </Text>
  ) : null;
}

/** Below a question about a buyer: what of his conversation was not there for the answer. */
export function BuyerNote({message}: {message: ChatMessage}) {
  const {Colors} = useThemeContext();
  const {lacks_buyer_news: news, lacks_buyer_history: history} = message;
  const missing = [news && '未能读取对方在阿里TM的最新消息', history && '未能确认已读完整个会话'].filter(
    Boolean,
  );
  return missing.length > 0 ? (
    <Text style={[styles.buyer, {color: Colors.TEXT_3}]}>
      {missing.join('，也')}，回答可能没有参考全部内容
    </Text>
  ) : null;
}

export function StoppedNote({onRetry}: {onRetry: () => void}) {
  const {Colors} = useThemeContext();
  const isReadOnly = use(ReadOnlyContext);
  return (
    <View style={styles.stopped}>
      <Text style={[styles.stoppedText, {color: Colors.TEXT_3}]}>
        {isReadOnly ? (
          // To whoever reads it, who need not be the one who has stopped it.
          '本次回答已停止生成'
        ) : (
          <>
            你停止生成了本次回答{' '}
            <Text role="link" onPress={onRetry} style={{color: Colors.ALI_7}}>
              重新编辑问题
            </Text>
          </>
        )}
      </Text>
    </View>
  );
}

/** A line between the messages, such as the news that the chat was linked. */
export function Notice({text}: {text: string | undefined}) {
  const {Colors} = useThemeContext();
  return text ? <Text style={[styles.notice, {color: Colors.TEXT_3}]}>{text}</Text> : null;
}

/** Where the rest of a message can't be drawn. An answer was paid for, so its text can still be read and copied. */
export function BareText({text}: {text: string | undefined}) {
  const {Colors} = useThemeContext();
  return <Text style={[styles.bareText, {color: Colors.TEXT_1}]}>{text}</Text>;
}

const styles = StyleSheet.create({
  failure: {fontSize: ms(14), lineHeight: ms(20), fontWeight: '500'},
  stopped: {alignSelf: 'stretch', alignItems: 'center'},
  stoppedText: {fontSize: ms(12), lineHeight: ms(20), textAlign: 'center'},
  bareText: {maxWidth: '100%', fontSize: ms(14), lineHeight: ms(22)},
  buyer: {fontSize: ms(12), lineHeight: ms(18), textAlign: 'right'},
  notice: {alignSelf: 'stretch', fontSize: ms(12), lineHeight: ms(18), textAlign: 'center'},
});
