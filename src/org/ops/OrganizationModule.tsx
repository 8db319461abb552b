import {StyleSheet, View} from 'react-native';
import {showToast} from '@/core/toast';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {Button} from '../parts/buttons';
import {Line} from '../parts/Line';
import {positiveNumber} from '../parts/positiveNumber';
import {
  FormCard,
  FormField,
  OrganizationIdField,
  SegmentedOption,
  SubmitButton,
  TextField,
  WIDE_BUTTON,
} from './formParts';
import {CREATION, DEACTIVATION, INVALID_ID, isConfirmed} from './opsRequests';
import {Reached} from './Reached';
import type {Ops} from './useOps';

const CONTACT_KINDS = [
  {value: 'email', label: '邮箱'},
  {value: 'phone', label: '手机号'},
] as const;

const CONTACT_FIELDS = {
  email: {
    name: 'email',
    label: '管理员邮箱',
    placeholder: 'admin@example.com',
    keyboardType: 'email-address',
  },
  phone: {
    name: 'phone',
    label: '管理员手机号',
    placeholder: '13800138000',
    keyboardType: 'phone-pad',
    type: 'phone',
  },
} as const;

export function OrganizationModule({ops}: {ops: Ops}) {
  const {Colors} = useThemeContext();
  const {form, change} = ops;

  function askToConfirm() {
    if (positiveNumber(form.deactivatedId)) change({isConfirming: true, confirmedId: ''});
    else showToast(INVALID_ID, 'error');
  }

  return (
    <>
      <FormCard title="创建组织" description="新建企业组织并初始化企业账户，管理员联系方式二选一">
        <TextField ops={ops} name="name" required label="组织名称" placeholder="请输入组织名称" />
        <FormField required label="管理员联系方式" hint="邮箱与手机号任选其一">
          <SegmentedOption
            options={CONTACT_KINDS}
            value={form.contactKind}
            onChange={contactKind => change({contactKind})}
          />
        </FormField>
        <TextField ops={ops} required {...CONTACT_FIELDS[form.contactKind]} />
        <TextField
          ops={ops}
          name="seatLimit"
          label="席位上限"
          hint="留空则使用系统默认值"
          placeholder="可选，例如 10"
          keyboardType="numeric"
        />
        <SubmitButton ops={ops} operation={CREATION} text="创建组织" />
      </FormCard>
      <FormCard
        title="注销组织"
        description="将组织标记为 inactive，并停用所有 active / pending 成员；企业积分账户数据保留"
        borderColor="rgba(255, 0, 0, 0.4)"
      >
        <OrganizationIdField ops={ops} name="deactivatedId" />
        <Button
          text="注销组织"
          color={Colors.RED_DARK}
          disabled={ops.isBusy}
          onPress={askToConfirm}
          style={WIDE_BUTTON}
        />
      </FormCard>
      <DeactivationDialog ops={ops} />
    </>
  );
}

function DeactivationDialog({ops}: {ops: Ops}) {
  const {Colors} = useThemeContext();
  const {form, change, isBusy} = ops;
  const id = form.deactivatedId.trim();
  return (
    <GeneralModal
      visible={form.isConfirming}
      width={460}
      title="确认注销组织"
      description={`即将注销组织 ID：${id || '—'}`}
      confirmText="确认注销"
      confirmButtonColor={Colors.RED_DARK}
      confirmDisabled={isBusy || !isConfirmed(form)}
      onConfirm={() => ops.submit(DEACTIVATION)}
      onClose={() => !isBusy && change({isConfirming: false, confirmedId: ''})}
      formContent={
        <View style={styles.confirmation}>
          <Reached kind="organization" id={id} />
          <Line
            size={13}
            color={Colors.RED_DARK}
            style={[styles.warning, {backgroundColor: Colors.RED_THUMBS_DOWN}]}
          >
            此操作不可恢复：组织将标记为 inactive，所有 active / pending 成员将停用，企业积分账户数据保留。
          </Line>
          <TextField
            ops={ops}
            name="confirmedId"
            required
            autoFocus
            label="再次输入组织 ID 以确认"
            hint="必须与上方组织 ID 完全一致"
            placeholder={id || '组织 ID'}
            keyboardType="numeric"
          />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  confirmation: {gap: 16, paddingBottom: 8},
  warning: {padding: 12, borderRadius: 10},
});
