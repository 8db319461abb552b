import {
  FormCard,
  FormField,
  OrganizationIdField,
  SegmentedOption,
  SubmitButton,
  TextField,
} from './formParts';
import {ENTERPRISE_GIFT, GIFT_BIZ_TYPE_OPTIONS, PERSONAL_GIFT, POINTS_TYPE_OPTIONS} from './opsRequests';
import {Reached} from './Reached';
import {PointsTargetTabs} from './tabs';
import type {Ops} from './useOps';

export function PointsModule({ops}: {ops: Ops}) {
  const {giftTarget} = ops.form;
  return (
    <FormCard title="积分赠送" description="向个人账户或企业账户发放积分，支持永久与有期限类型">
      <PointsTargetTabs active={giftTarget} onChange={target => ops.change({giftTarget: target})} />
      {giftTarget === 'personal' ? (
        <>
          <TextField
            ops={ops}
            name="targetUserId"
            required
            label="目标用户 ID"
            hint="Supabase / 系统内的用户 UUID"
            placeholder="用户 UUID"
          />
          <Reached kind="user" id={ops.form.targetUserId} />
          <GiftFields ops={ops} />
          <SubmitButton ops={ops} operation={PERSONAL_GIFT} text="赠送至个人账户" />
        </>
      ) : (
        <>
          <OrganizationIdField ops={ops} name="enterpriseId" />
          <GiftFields ops={ops} />
          <TextField
            ops={ops}
            name="remark"
            label="备注"
            hint="可选，写入赠送记录"
            placeholder="赠送原因说明"
          />
          <SubmitButton ops={ops} operation={ENTERPRISE_GIFT} text="赠送至企业账户" />
        </>
      )}
    </FormCard>
  );
}

function GiftFields({ops}: {ops: Ops}) {
  const {form, change} = ops;
  const number = {ops, required: true, keyboardType: 'numeric'} as const;
  return (
    <>
      <TextField {...number} name="points" label="积分数量" hint="正整数，单位：点" placeholder="例如 1000" />
      <FormField required label="积分时效">
        <SegmentedOption
          options={POINTS_TYPE_OPTIONS}
          value={form.pointsType}
          onChange={pointsType => change({pointsType})}
        />
      </FormField>
      {form.pointsType === 'expirable' && (
        <TextField
          {...number}
          name="expireDays"
          label="有效期（天）"
          hint="自发放日起计算"
          placeholder="例如 30"
        />
      )}
      <FormField
        required
        label="业务类型"
        hint={GIFT_BIZ_TYPE_OPTIONS.find(({value}) => value === form.bizType)?.hint}
      >
        <SegmentedOption
          options={GIFT_BIZ_TYPE_OPTIONS}
          value={form.bizType}
          onChange={bizType => change({bizType})}
        />
      </FormField>
    </>
  );
}
