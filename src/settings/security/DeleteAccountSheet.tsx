import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {DeletionProof} from './DeletionProof';
import {useAccountDeletion} from './useAccountDeletion';

/** The phone's way to delete the account. */
export function DeleteAccountSheet({visible, onClose}: {visible: boolean; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const deletion = useAccountDeletion(visible);
  return (
    <>
      <GeneralModal
        visible={visible}
        onClose={onClose}
        fromBottom
        singleButton
        title="注销账号"
        formContent={
          <>
            <View style={[styles.banner, {backgroundColor: Colors.RED_THUMBS_DOWN}]}>
              <Text style={[styles.warning, {color: Colors.RED_DARK}]}>
                ⚠️ 注销账号后，您的所有数据将被永久删除且无法恢复，请谨慎操作！
              </Text>
            </View>
            <DeletionProof deletion={deletion} field={{autoFocus: true}} />
          </>
        }
        confirmText="确认注销"
        confirmButtonColor={Colors.RED_DARK}
        confirmDisabled={!deletion.canSubmit}
        onConfirm={deletion.handleSubmitDelete}
      />
      {deletion.contractDialogs}
      <GeneralModal
        {...deletion.confirmation}
        titleColor={Colors.RED_DARK}
        description={`${deletion.warnings}此操作不可撤销，您的所有数据将被永久删除。确定要继续吗？`}
        confirmButtonColor={Colors.RED_DARK}
      />
    </>
  );
}

const styles = StyleSheet.create({
  banner: {padding: 12, borderRadius: 12},
  warning: {fontSize: 13, lineHeight: 20},
});
