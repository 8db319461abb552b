import {Pressable, StyleSheet, Text, View} from 'react-native';
import {copyTextCrossPlatform} from '@/core/clipboard';
import {showToast} from '@/core/toast';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/GeneralModal';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';
import {backgroundCheckPrompt, type InquirerField} from './inquirerFields';

interface InquirerInfoSheetProps {
  /** Undefined while the sheet is closed. */
  field: InquirerField | undefined;
  value: string;
  onBackgroundCheck: (prompt: string) => void;
  onClose: () => void;
}

/** What can be done with one detail of the linked inquirer. */
export function InquirerInfoSheet({field, value, onBackgroundCheck, onClose}: InquirerInfoSheetProps) {
  const {Colors} = useThemeContext();

  const handleCopyInfoValue = async () => {
    onClose();
    if (await copyTextCrossPlatform(value).catch(() => false)) showToast('已复制到剪贴板', 'success');
    else showToast('复制失败', 'error');
  };

  return (
    <GeneralModal
      visible={field !== undefined}
      onClose={onClose}
      fromBottom
      showButton={false}
      formContent={
        <Pressable accessible={false} tabIndex={-1} onPress={onClose} style={styles.content}>
          <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
            {field?.label}
          </Text>
          {!!value && (
            <Text numberOfLines={2} style={[styles.value, {color: Colors.TEXT_2}]}>
              {value}
            </Text>
          )}
          <View style={styles.buttons}>
            {!!value && field?.key === 'company' && (
              <GeneralPressable
                onPress={() => onBackgroundCheck(backgroundCheckPrompt(field, value))}
                style={[styles.button, {backgroundColor: Colors.BRAND_1}]}
              >
                <Text style={[styles.label, {color: Colors.BG_1}]}>去背调</Text>
              </GeneralPressable>
            )}
            <GeneralPressable
              disabled={!value}
              disabledOpecity={0.5}
              onPress={() => void handleCopyInfoValue()}
              style={[styles.button, {backgroundColor: Colors.BG_3}]}
            >
              <Text style={[styles.label, {color: Colors.TEXT_1}]}>复制</Text>
            </GeneralPressable>
          </View>
        </Pressable>
      }
    />
  );
}

const styles = StyleSheet.create({
  content: {gap: ms(8), cursor: 'auto'},
  title: {fontSize: font.lg, lineHeight: ms(24), fontWeight: '600', textAlign: 'center'},
  value: {fontSize: font.sm, lineHeight: ms(20), textAlign: 'center'},
  buttons: {gap: ms(12), marginTop: ms(12)},
  button: {alignItems: 'center', justifyContent: 'center', minHeight: 48, borderRadius: 12},
  label: {fontSize: font.base, lineHeight: ms(22), fontWeight: '500'},
});
