import {memo} from 'react';
import {StyleSheet, View} from 'react-native';
import type {ApprovalDecision, RegistrationApplication} from '@/api/registrations';
import {getUserTypeLabel} from '@/state/login/userTypes';
import type {LoadPhase} from '@/core/loadPhase';
import {useTimeLabel} from '@/core/clock';
import {formatRFC2822Timestamp, normalizeUtcTimestamp} from '@/core/time';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {Button} from '../parts/buttons';
import {DataTable, TableRow} from '../parts/DataTable';
import {Line} from '../parts/Line';
import {Pill} from '../parts/Pill';
import {APPROVE_COLOR, REJECT_COLOR, statusOf} from './statuses';

const COLUMNS = [
  {key: 'contact', title: '邮箱', size: {width: '27%'}},
  {key: 'facts', title: '信息', size: {width: '33%'}},
  {key: 'status', title: '状态', size: {width: '14%', minWidth: 128}},
  {key: 'code', title: '邀请码', size: {width: '11%'}},
  {key: 'action', title: '操作', size: {width: '15%', minWidth: 136}},
] as const;

type Decide = (row: RegistrationApplication, decision: ApprovalDecision) => Promise<void>;

interface ApplicationTableProps {
  rows: RegistrationApplication[];
  phase: LoadPhase;
  onShowAll: (() => void) | undefined;
  onRetry: () => unknown;
  onDecide: Decide;
}

export const ApplicationTable = memo(function ApplicationTable({
  rows,
  phase,
  onShowAll,
  onRetry,
  onDecide,
}: ApplicationTableProps) {
  return (
    <DataTable
      label="注册申请"
      columns={COLUMNS}
      minWidth={720}
      rows={rows}
      hasTallRows
      keyOf={row => String(row.id)}
      renderRow={row => <ApplicationRow row={row} onDecide={onDecide} />}
      phase={phase}
      emptyText="暂无注册申请。"
      onShowAll={onShowAll}
      onRetry={onRetry}
    />
  );
});

const timeLabel = (time?: string) => (time ? formatRFC2822Timestamp(normalizeUtcTimestamp(time)) : '');

const factsOf = (row: RegistrationApplication, appliedAt: string, decidedAt: string) =>
  [
    ['类型：', getUserTypeLabel(row.user_type)],
    ['公司：', row.organization_name],
    ['职位：', row.job_title],
    ['用途：', row.usage_purpose],
    ['注册时间：', appliedAt],
    ['审批时间：', decidedAt],
  ] as const;

interface ApplicationRowProps {
  row: RegistrationApplication;
  onDecide: Decide;
}

const ApplicationRow = memo(function ApplicationRow({row, onDecide}: ApplicationRowProps) {
  const {label, colors} = statusOf(row.approval_status);
  const appliedAt = useTimeLabel(() => timeLabel(row.created_at));
  const decidedAt = useTimeLabel(() => timeLabel(row.approval_at));
  return (
    <TableRow
      columns={COLUMNS}
      cells={{
        contact: (
          <>
            {!!row.phone && <Fact label="手机号：" value={row.phone} />}
            {!!row.email && <Fact label="邮箱：" value={row.email} />}
          </>
        ),
        facts: factsOf(row, appliedAt, decidedAt).map(([name, value]) => (
          <Fact key={name} label={name} value={value || '-'} />
        )),
        status: <Pill text={label} {...colors} />,
        code: <Line numberOfLines={1}>{row.invitation_code_name || '-'}</Line>,
        action: <Decisions row={row} onDecide={onDecide} />,
      }}
    />
  );
});

function Fact({label, value}: {label: string; value: string}) {
  return (
    <Line size={13} numberOfLines={3} style={styles.fact}>
      <Line size={13} isMuted>
        {label}
      </Line>
      {value}
    </Line>
  );
}

function Decisions({row, onDecide}: ApplicationRowProps) {
  const [isBusy, run] = useOneAtATime();
  const status = row.approval_status;
  if (status === 'approved') return <Line color={REJECT_COLOR}>-</Line>;
  if (status === 'inactivate' || status === 'invited') return null;
  // By these alone the backend knows whom a decision is for.
  if (!row.email && !row.phone) return <Line isMuted>无邮箱和手机号，无法审批</Line>;
  const deciding = (decision: ApprovalDecision) => ({
    disabled: isBusy,
    disabledOpacity: 0.6,
    onPress: () => run(() => onDecide(row, decision)),
  });
  return (
    <View style={styles.decisions}>
      <Button text="通过" color={APPROVE_COLOR} {...deciding('approved')} />
      {status === 'pending' && <Button text="拒绝" color={REJECT_COLOR} {...deciding('rejected')} />}
    </View>
  );
}

const styles = StyleSheet.create({fact: {marginVertical: 1}, decisions: {flexDirection: 'row', gap: 8}});
