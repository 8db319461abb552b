import {useMemo} from 'react';
import {StyleSheet, Text, View, type StyleProp, type TextStyle} from 'react-native';
import {splitAtLinks} from '@/markdown/addresses';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {openAndTell} from '@/ui/openAndTell';
import {font, ms} from '@/ui/tokens';
import type {ContentProps} from './contentProps';

/** Of what the inbox page shows in a form that the app cannot read. */
export const READ_THERE = '请在国际站查看此内容';

interface TextContentProps extends ContentProps {
  /** Default: the message's own. */
  text?: string;
}

export function TextContent({message, text = message.content}: TextContentProps) {
  const {getColor} = useThemeContext();
  const {translated_content: translation} = message;
  const color = getColor(text ? 'ali_message' : 'ali_message_time');
  const bubble =
    message.type === 'SELLER'
      ? {borderTopRightRadius: 0, backgroundColor: getColor('ali_message_bubble_seller')}
      : {borderTopLeftRadius: 0, backgroundColor: getColor('ali_message_bubble_buyer')};
  return (
    <View style={[styles.bubble, bubble]}>
      <WrittenText text={text || READ_THERE} style={[styles.text, {color}]} />
      {!!translation && (
        <Text
          selectable
          style={[styles.translation, {color, borderColor: getColor('ali_message_separator')}]}
        >
          {translation}
        </Text>
      )}
    </View>
  );
}

/** As it was written: buyers know no markdown, and "> 500 pcs" is no quotation. */
export function WrittenText({text, style}: {text: string; style: StyleProp<TextStyle>}) {
  const {getColor} = useThemeContext();
  const parts = useMemo(() => splitAtLinks(text), [text]);
  return (
    <Text selectable style={style}>
      {parts.map(({text: words, url}, place) =>
        url === undefined ? (
          words
        ) : (
          <Text
            key={place}
            role="link"
            onPress={() => void openAndTell(url)}
            style={[styles.link, {color: getColor('ali_primary')}]}
          >
            {words}
          </Text>
        ),
      )}
    </Text>
  );
}

const styles = StyleSheet.create({
  bubble: {paddingHorizontal: 14, paddingVertical: 10, borderRadius: 16},
  text: {fontSize: font.base, lineHeight: ms(24)},
  link: {textDecorationLine: 'underline'},
  translation: {marginTop: 8, paddingTop: 8, borderTopWidth: 1, fontSize: 14, lineHeight: 21},
});
