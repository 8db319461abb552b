import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useBlinkingCursor, useGreetingText} from './greeting';

/** The character who introduces itself letter by letter. */
export function GreetingComponent() {
  return (
    <View style={styles.greeting}>
      <Image
        source={getLocalImageSource('tessaly/tessaly_220_3x.png')}
        style={styles.character}
        resizeMode="contain"
        accessible={false}
      />
      <GreetingLine />
    </View>
  );
}

function GreetingLine() {
  const {Colors} = useThemeContext();
  const typingText = useGreetingText();
  const showCursor = useBlinkingCursor();
  return (
    // A screen reader hears the whole sentence once instead of every letter.
    <View style={styles.line} accessible accessibilityLabel="Hi，我是Tessaly，你的外贸获客专家">
      <Text style={[styles.text, {color: Colors.TEXT_1}]} numberOfLines={1}>
        {typingText}
      </Text>
      <View style={[styles.cursor, {backgroundColor: Colors.BRAND_1, opacity: showCursor ? 1 : 0}]} />
    </View>
  );
}

const styles = StyleSheet.create({
  greeting: {height: 291, alignItems: 'center', justifyContent: 'space-between'},
  character: {width: 220, height: 220},
  line: {height: 35, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4},
  text: {fontSize: 28, lineHeight: 35, fontWeight: '800'},
  cursor: {width: 4, height: 32, borderRadius: 2},
});
