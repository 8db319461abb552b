import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import type {Icon} from '@/ui/icons';
import {ms} from '@/ui/tokens';

/** The tinted glyph and the name of a card. */
export function CardTitle({icon: Glyph, title}: {icon: Icon; title: string}) {
  const {Colors} = useThemeContext();
  return (
    <>
      <View style={[styles.box, {backgroundColor: Colors.BRAND_10}]}>
        <Glyph size={ms(16)} color={Colors.BRAND_1} />
      </View>
      <Text numberOfLines={1} ellipsizeMode="tail" style={[styles.title, {color: Colors.TEXT_1}]}>
        {title}
      </Text>
    </>
  );
}

const styles = StyleSheet.create({
  box: {alignItems: 'center', justifyContent: 'center', width: ms(28), height: ms(28), borderRadius: 8},
  title: {flexShrink: 1, flexGrow: 1, fontSize: ms(15), lineHeight: ms(22), fontWeight: '600'},
});
