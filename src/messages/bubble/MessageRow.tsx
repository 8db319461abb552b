import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {MarkdownComponents} from '../MarkdownComponents';
import type {ChatMessageBubbleProps} from './props';

export function MessageRow({message, isVerySmallScreen}: ChatMessageBubbleProps) {
  const {Colors} = useThemeContext();
  if (message.type === 'USER') {
    return (
      <View style={[styles.question, {backgroundColor: Colors.BRAND_1}]}>
        <Text style={styles.questionText}>{message.message}</Text>
      </View>
    );
  }
  return <MarkdownComponents content={message.message} isVerySmallScreen={isVerySmallScreen} />;
}

const styles = StyleSheet.create({
  question: {alignSelf: 'flex-end', padding: 12, borderRadius: 16, borderTopRightRadius: 2},
  questionText: {fontSize: 14, lineHeight: 20, color: '#fff'},
});
