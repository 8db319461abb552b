import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';

interface InfoButtonsProps {
  hasValue: boolean;
  /** Absent for a detail that is not checked. */
  onBackgroundCheck: (() => void) | undefined;
  onCopy: () => void;
}

/** The two things to do with a detail of an inquirer. */
export function InfoButtons({hasValue, onBackgroundCheck, onCopy}: InfoButtonsProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.buttons}>
      {hasValue && onBackgroundCheck && (
        <GeneralPressable
          onPress={onBackgroundCheck}
          style={[styles.button, {backgroundColor: Colors.BRAND_1}]}
        >
          <Text style={[styles.label, {color: Colors.BG_1}]}>去背调</Text>
        </GeneralPressable>
      )}
      <GeneralPressable
        disabled={!hasValue}
        disabledOpecity={0.5}
        onPress={onCopy}
        style={[styles.button, {backgroundColor: Colors.BG_3}]}
      >
        <Text style={[styles.label, {color: Colors.TEXT_1}]}>复制</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: {gap: ms(12), marginTop: ms(12)},
  button: {alignItems: 'center', justifyContent: 'center', minHeight: 48, borderRadius: 12},
  label: {fontSize: font.base, lineHeight: ms(22), fontWeight: '500'},
});
