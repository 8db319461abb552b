import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

interface MailRefusalProps {
  refusal: string;
  /** Leads to where the mailbox can be bound anew, unless another line beside this one does. */
  onHelp?: () => void;
  helpText?: string;
}

/** Why a mailbox's server gives nothing more than what is held. */
export function MailRefusal({refusal, onHelp, helpText = '管理邮箱'}: MailRefusalProps) {
  const {Colors} = useThemeContext();
  if (!refusal) return null;
  return (
    <View role="alert" style={[styles.line, {backgroundColor: Colors.BG_3}]}>
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>{refusal}</Text>
      {onHelp && (
        <GeneralPressable hitSlop={12} onPress={onHelp}>
          <Text style={[styles.help, {color: Colors.BRAND_1}]}>{helpText}</Text>
        </GeneralPressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10, paddingHorizontal: 16},
  // Mail servers like to add a long address.
  text: {flex: 1, minWidth: 0, fontSize: 13, lineHeight: 20},
  help: {fontSize: 13, lineHeight: 20, fontWeight: '600'},
});
