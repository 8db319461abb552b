import {Text} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {DeletionDialog} from '@/ui/layers/DeletionDialog';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {DeletionProof} from './DeletionProof';
import {useAccountDeletion} from './useAccountDeletion';

const LABELS = {phone: '手机验证码', email: '邮箱验证码'};
const NOT_BOUND = {phone: '未绑定手机号', email: '未绑定邮箱'};

/** The wide window's way to delete the account. */
export function DeleteAccountDialog({visible, onClose}: {visible: boolean; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const deletion = useAccountDeletion(visible);
  const {kind, proof} = deletion;
  const red = {color: Colors.RED_DARK};
  const locked = {placeholder: NOT_BOUND[kind], editable: false, canAsk: false, buttonText: '未绑定'};
  return (
    <>
      <GeneralModal
        visible={visible}
        onClose={onClose}
        width={440}
        singleButton
        title="注销账号"
        description={
          <Text style={red}>⚠️ 此操作将永久删除您的账号及所有相关数据，且无法恢复，请谨慎操作。</Text>
        }
        formContent={
          <DeletionProof
            deletion={deletion}
            field={{label: LABELS[kind], required: true, ...(!proof.isBound && locked)}}
          />
        }
        confirmText="下一步"
        confirmDisabled={!deletion.canSubmit}
        onConfirm={deletion.handleSubmitDelete}
      />
      {deletion.contractDialogs}
      <DeletionDialog
        {...deletion.confirmation}
        width={400}
        description={
          <Text
            style={red}
          >{`${deletion.warnings}此操作不可撤销，您的账号及所有数据将被永久删除，确定要继续吗？`}</Text>
        }
      />
    </>
  );
}
