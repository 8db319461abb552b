import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';
import {rowStyles} from './rowStyles';

/** Stands in the list of a user who has no chat yet. */
export function GreetingRow({onPress}: {onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable onPress={onPress} style={rowStyles.row}>
      <View style={[styles.avatar, {backgroundColor: Colors.BRAND_1}]}>
        <Image source={getLocalImageSource('tessaly/tessaly_220_2x.png')} style={styles.picture} />
      </View>
      <View style={rowStyles.texts}>
        <Text style={[rowStyles.name, {color: Colors.TEXT_1}]}>Tessaly</Text>
        <Text numberOfLines={1} style={[styles.greeting, {color: Colors.TEXT_2}]}>
          嗨，我是你的获客助手Tessaly！我可以帮你发起客户背调或者协助你回复客户。
        </Text>
      </View>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  avatar: {width: ms(48), height: ms(48), borderRadius: ms(24), overflow: 'hidden'},
  picture: {width: ms(48), height: ms(48)},
  greeting: {fontSize: font.sm, lineHeight: ms(20)},
});
