import {Pressable, StyleSheet, Text} from 'react-native';
import {copyTextCrossPlatform} from '@/core/clipboard';
import {showToast} from '@/core/toast';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {font, ms} from '@/ui/tokens';
import {InfoButtons} from './InfoButtons';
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
      label={field?.label}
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
          <InfoButtons
            hasValue={!!value}
            onBackgroundCheck={
              field?.key === 'company'
                ? () => onBackgroundCheck(backgroundCheckPrompt(field, value))
                : undefined
            }
            onCopy={() => void handleCopyInfoValue()}
          />
        </Pressable>
      }
    />
  );
}

const styles = StyleSheet.create({
  content: {gap: ms(8), cursor: 'auto'},
  title: {fontSize: font.lg, lineHeight: ms(24), fontWeight: '600', textAlign: 'center'},
  value: {fontSize: font.sm, lineHeight: ms(20), textAlign: 'center'},
});
