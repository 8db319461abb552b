import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';

/** A line above the messages or in their place, with a spinner while something is on its way. */
export function ConversationNote({text, isBusy = false}: {text?: string; isBusy?: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <View role="status" aria-busy={isBusy} style={[styles.line, styles.spaced]}>
      {isBusy && <ActivityIndicator size="small" color={Colors.BRAND_1} />}
      {!!text && <Text style={[styles.text, {color: Colors.TEXT_2}]}>{text}</Text>}
    </View>
  );
}

/** Offers what was written before another seller handed the conversation over. */
export function TransferNotice({linkText, onImport}: {linkText: string; onImport: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.line}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>沟通记录和询盘已转交给你。{' '}</Text>
      <GeneralPressable hoverType="opacity" hitSlop={12} onPress={onImport}>
        <Text style={[styles.text, styles.link, {color: Colors.ALI_1}]}>{linkText}</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center'},
  spaced: {gap: 8},
  text: {fontSize: font.xs, lineHeight: ms(20)},
  link: {textDecorationLine: 'underline'},
});
