import {useMemo} from 'react';
import {StyleSheet, Text} from 'react-native';
import {splitAtLinks} from '@/markdown/addresses';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {openAndTell} from '@/ui/openAndTell';
import {font, ms} from '@/ui/tokens';
import type {ContentProps} from './contentProps';

/** As it was written: buyers know no markdown, and "> 500 pcs" is no quotation. */
export function TextContent({message}: ContentProps) {
  const {getColor} = useThemeContext();
  const color = getColor('ali_message');
  const {content} = message;
  const parts = useMemo(() => splitAtLinks(content), [content]);
  return (
    <>
      <Text selectable style={[styles.text, {color}]}>
        {parts.map(({text, url}, place) =>
          url === undefined ? (
            text
          ) : (
            <Text
              key={place}
              role="link"
              onPress={() => void openAndTell(url)}
              style={[styles.link, {color: getColor('ali_primary')}]}
            >
              {text}
            </Text>
          ),
        )}
      </Text>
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
  text: {fontSize: font.base, lineHeight: ms(24)},
  link: {textDecorationLine: 'underline'},
  translation: {marginTop: 8, paddingTop: 8, borderTopWidth: 1, fontSize: 14, lineHeight: 21},
});
