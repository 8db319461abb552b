import {StyleSheet, Text, View} from 'react-native';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import type {ContentProps} from './contentProps';

/** Buyers write measures as "10*20*30", which markdown would show as 102030. */
const keepTimesSigns = (text: string) => text.replace(/([a-z\d])\*(?=\d)/gi, '$1\\*');

export function TextContent({message}: ContentProps) {
  const {getColor} = useThemeContext();
  const color = getColor('ali_message');
  return (
    <>
      <View style={!!message.content && styles.paragraphs}>
        <MarkdownComponents
          content={keepTimesSigns(message.content ?? '')}
          isVerySmallScreen={false}
          textColor={color}
        />
      </View>
      {!!message.translated_content && (
        <Text
          selectable
          style={[styles.translation, {color, borderColor: getColor('ali_message_separator')}]}
        >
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
