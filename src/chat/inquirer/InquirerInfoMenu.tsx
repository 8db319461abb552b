import {StyleSheet, Text, View} from 'react-native';
import {showToast} from '@/core/toast';
import {addToComposer} from '@/state/chat/composerDrafts';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {copyAndTell} from '@/ui/copyAndTell';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {InfoButtons} from './InfoButtons';
import {backgroundCheckPrompt, type InquirerField} from './inquirerFields';

interface InquirerInfoMenuProps {
  /** Undefined while the menu is closed. */
  field: InquirerField | undefined;
  value: string;
  onClose: () => void;
}

/** What can be done with one detail of the linked inquirer, in a wide window. */
export function InquirerInfoMenu({field, value, onClose}: InquirerInfoMenuProps) {
  const {Colors} = useThemeContext();
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);

  function startBackgroundCheck(of: InquirerField) {
    addToComposer(chatId, {text: backgroundCheckPrompt(of, value)});
    showToast('已在输入框填入背调提示语', 'info');
    onClose();
  }

  async function copy() {
    if (await copyAndTell(value, '复制失败:')) onClose();
  }

  return (
    <GeneralModal
      visible={field !== undefined}
      onClose={onClose}
      title={field?.label ?? '询盘信息操作'}
      titleCenter
      showButton={false}
      maxWidth={540}
      formContent={
        <View style={styles.content}>
          <Text numberOfLines={2} style={[styles.value, {color: value ? Colors.TEXT_2 : Colors.TEXT_3}]}>
            {value || '暂无可用信息'}
          </Text>
          <InfoButtons
            hasValue={!!value}
            onBackgroundCheck={field && (() => startBackgroundCheck(field))}
            onCopy={() => void copy()}
          />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  content: {gap: 8},
  value: {fontSize: 14, lineHeight: 20, textAlign: 'center'},
});
