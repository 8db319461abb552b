import {StyleSheet, Text, View} from 'react-native';
import {COUNTRY_CODE} from '@/state/login/contact';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {CodeField} from './CodeField';
import {maskEmail, maskPhone} from './masks';
import type {Surface} from './surface';
import {useContactChange, type ContactStage} from './useContactChange';

const TEXTS: Record<ContactStage, {title: string; confirm: string; busy: string}> = {
  unbindEmail: {title: '解绑当前邮箱', confirm: '确认解绑', busy: '解绑中...'},
  bindEmail: {title: '绑定邮箱', confirm: '确认绑定', busy: '绑定中...'},
  provePhone: {title: '验证当前手机号', confirm: '下一步', busy: '验证中...'},
  bindPhone: {title: '绑定新手机号', confirm: '确认绑定', busy: '绑定中...'},
};

const NEW_ACCOUNT_FIELDS = {
  bindEmail: {label: '邮箱地址', placeholder: '请输入邮箱地址', keyboardType: 'email-address'},
  bindPhone: {label: '新手机号', placeholder: '请输入手机号', keyboardType: 'phone-pad', type: 'phone'},
} as const;

interface ContactDialogProps {
  firstStage: ContactStage;
  surface: Surface;
  visible: boolean;
  onClose: () => void;
}

/** Binds, unbinds or changes a phone number or address: a sheet on the page, a card over the dialog. */
export function ContactDialog({firstStage, surface, visible, onClose}: ContactDialogProps) {
  const {Colors} = useThemeContext();
  const change = useContactChange(firstStage, surface, onClose);
  const {stage, code, confirm} = change;
  const texts = TEXTS[stage];
  const isSheet = surface === 'page';

  const form =
    stage === 'bindEmail' || stage === 'bindPhone' ? (
      <View key="new" style={styles.form}>
        <GeneralInput
          {...NEW_ACCOUNT_FIELDS[stage]}
          required
          autoFocus={isSheet}
          autoCorrect={false}
          value={change.newAccount}
          onChangeText={change.setNewAccount}
        />
        <CodeField
          label="验证码"
          required
          code={code}
          canAsk={change.newAccount !== ''}
          onSubmitEditing={confirm}
        />
      </View>
    ) : (
      <View key="bound" style={styles.form}>
        <Text style={[styles.contact, {color: Colors.TEXT_1}]}>
          {stage === 'unbindEmail' ? maskEmail(change.email) : `${COUNTRY_CODE} ${maskPhone(change.phone)}`}
        </Text>
        <CodeField
          code={code}
          autoFocus={isSheet}
          showError={change.proofError !== undefined}
          errorMessage={change.proofError}
          onSubmitEditing={confirm}
        />
      </View>
    );

  return (
    <GeneralModal
      visible={visible}
      onClose={onClose}
      fromBottom={isSheet}
      width={440}
      singleButton
      title={texts.title}
      formContent={form}
      confirmText={change.isBusy ? texts.busy : texts.confirm}
      confirmDisabled={!change.canConfirm}
      onConfirm={confirm}
    />
  );
}

const styles = StyleSheet.create({
  form: {gap: 16, paddingTop: 8, paddingBottom: 12},
  contact: {paddingVertical: 8, fontSize: 20, lineHeight: 28, fontWeight: '600', textAlign: 'center'},
});
