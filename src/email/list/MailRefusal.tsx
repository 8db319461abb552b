import {StyleSheet, Text, View} from 'react-native';
import {useEmailContext} from '@/state/email/EmailProvider';
import {shownRefusal} from '@/state/email/pages';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

interface MailRefusalProps {
  /** Leads to where the mailbox can be bound anew. */
  helpText: string;
  onHelp: () => void;
}

/** Why the open mailbox's server gives nothing more than what is held. */
export function MailRefusal({helpText, onHelp}: MailRefusalProps) {
  const {Colors} = useThemeContext();
  const refusal = useEmailContext(shownRefusal);
  if (!refusal) return null;
  return (
    <View role="alert" style={[styles.line, {backgroundColor: Colors.BG_3}]}>
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>{refusal}</Text>
      <GeneralPressable hitSlop={12} onPress={onHelp}>
        <Text style={[styles.help, {color: Colors.BRAND_1}]}>{helpText}</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10, paddingHorizontal: 16},
  text: {flex: 1, fontSize: 13, lineHeight: 20},
  help: {fontSize: 13, lineHeight: 20, fontWeight: '600'},
});
