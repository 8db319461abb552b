import {memo} from 'react';
import {StyleSheet, View} from 'react-native';
import type {OrganizationMember} from '@/api/organizationRecords';
import type {LoadPhase} from '@/core/loadPhase';
import {useAuthContext} from '@/core/session/AuthProvider';
import {
  getJoinDate,
  getMemberDisplayName,
  getQuotaDisplayInfo,
  getRoleLabel,
  getStatusLabel,
  getStatusStyle,
  getTeamTableColumnProps,
  isAdminRole,
  TEAM_TABLE_MIN_WIDTH,
} from '@/state/org/memberDisplay';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {TextButton} from '../parts/buttons';
import {DataTable, TableRow} from '../parts/DataTable';
import {Line} from '../parts/Line';
import {Pill} from '../parts/Pill';
import {Member, UsageBar} from './memberParts';

const COLUMNS = (
  [
    ['member', '成员'],
    ['role', '角色'],
    ['status', '状态'],
    ['quota', '配额使用'],
    ['join', '加入时间'],
    ['action', '操作'],
  ] as const
).map(([key, title]) => ({key, title, size: getTeamTableColumnProps(key)}));

interface MemberActions {
  onEditPress: (member: OrganizationMember) => void;
  onRemovePress: (member: OrganizationMember) => void;
}

interface TeamMemberTableProps extends MemberActions {
  members: OrganizationMember[];
  /** There are others, whom only a search or a longer keyword finds. */
  hasMore: boolean;
  phase: LoadPhase;
  onShowAll: (() => void) | undefined;
  onRetry: () => unknown;
  getAvatarBackgroundColor: (name: string) => string;
}

export const TeamMemberTable = memo(function TeamMemberTable({
  members,
  hasMore,
  phase,
  onShowAll,
  onRetry,
  getAvatarBackgroundColor,
  ...actions
}: TeamMemberTableProps) {
  return (
    <DataTable
      label="团队成员"
      columns={COLUMNS}
      minWidth={TEAM_TABLE_MIN_WIDTH}
      rows={members}
      keyOf={member => member.user_id}
      renderRow={member => (
        <TeamMemberRow
          {...actions}
          member={member}
          avatarBackgroundColor={getAvatarBackgroundColor(getMemberDisplayName(member))}
        />
      )}
      phase={phase}
      emptyText="暂无团队成员"
      onShowAll={onShowAll}
      onRetry={onRetry}
      footer={
        hasMore &&
        members.length > 0 && (
          <View style={styles.footer}>
            <Line size={12} isMuted>{`仅显示前 ${members.length} 位，搜索更具体的姓名可找到其他成员`}</Line>
          </View>
        )
      }
    />
  );
});

interface TeamMemberRowProps extends MemberActions {
  member: OrganizationMember;
  avatarBackgroundColor: string;
}

const TeamMemberRow = memo(function TeamMemberRow(props: TeamMemberRowProps) {
  const {member, avatarBackgroundColor, onEditPress, onRemovePress} = props;
  const {Colors} = useThemeContext();
  const isViewer = useAuthContext(auth => auth.authData?.userId === member.user_id);
  const quota = getQuotaDisplayInfo(member.quota);
  const roleColors = isAdminRole(member.user_role)
    ? {textColor: Colors.BRAND_1, backgroundColor: Colors.BRAND_10}
    : {textColor: Colors.BASIC_BLUE, backgroundColor: 'rgba(59, 130, 246, 0.1)'};

  return (
    <TableRow
      columns={COLUMNS}
      cells={{
        member: <Member member={member} color={avatarBackgroundColor} />,
        role: <Pill text={getRoleLabel(member.user_role)} {...roleColors} />,
        status: <Pill text={getStatusLabel(member.status)} {...getStatusStyle(member.status)} />,
        quota: (
          <View style={styles.quota}>
            <View style={styles.figures}>
              <Line size={13} isMuted={!quota.isEnabled}>{`${quota.usedLabel} / ${quota.totalLabel}`}</Line>
              <Line size={13} isMuted>
                {quota.ratioLabel}
              </Line>
            </View>
            <UsageBar quota={quota} height={4} />
          </View>
        ),
        join: <Line isMuted>{getJoinDate(member)}</Line>,
        action: member.status !== 'inactive' && (
          <View style={styles.actions}>
            <TextButton text="编辑" color={Colors.BRAND_1} onPress={() => onEditPress(member)} />
            {member.user_role !== 'super_admin' && !isViewer && (
              <>
                <Line aria-hidden color={Colors.BORDER_2}>
                  |
                </Line>
                <TextButton text="移除" color={Colors.TEXT_2} onPress={() => onRemovePress(member)} />
              </>
            )}
          </View>
        ),
      }}
    />
  );
});

const styles = StyleSheet.create({
  footer: {height: 48, alignItems: 'center', justifyContent: 'center'},
  quota: {gap: 6, paddingRight: 24},
  figures: {flexDirection: 'row', justifyContent: 'space-between'},
  actions: {flexDirection: 'row', alignItems: 'center', gap: 10},
});
