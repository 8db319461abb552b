import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';

/** Offers what was written before another seller handed the conversation over. */
export function TransferNotice({linkText, onImport}: {linkText: string; onImport: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.line}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>沟通记录和询盘已转交给你。 </Text>
      <GeneralPressable hoverType="opacity" hitSlop={12} onPress={onImport}>
        <Text style={[styles.text, styles.link, {color: Colors.ALI_1}]}>{linkText}</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center'},
  text: {fontSize: font.xs, lineHeight: ms(20)},
  link: {textDecorationLine: 'underline'},
});
