import {StyleSheet, Text, View} from 'react-native';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import type {ContentProps} from './contentProps';

export function TextContent({message}: ContentProps) {
  const {getColor} = useThemeContext();
  const color = getColor('ali_message');
  return (
    <>
      <View style={!!message.content && styles.paragraphs}>
        <MarkdownComponents content={message.content ?? ''} isVerySmallScreen={false} textColor={color} />
      </View>
      {!!message.translated_content && (
        <Text selectable style={[styles.translation, {color, borderColor: getColor('ali_message_separator')}]}>
          {message.translated_content}
        </Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  // The bubble's own spacing follows; the last paragraph's would come on top.
  paragraphs: {marginBottom: -12},
  translation: {marginTop: 8, paddingTop: 8, borderTopWidth: 1, fontSize: 14, lineHeight: 21},
});
