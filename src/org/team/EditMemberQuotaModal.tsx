import type {PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import type {OrganizationMember} from '@/api/organizationRecords';
import {
  getAccountStatusEditLabel,
  getJoinDate,
  getQuotaDisplayInfo,
  STATUS_ACTIVE_COLOR,
} from '@/state/org/memberDisplay';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Button} from '../parts/buttons';
import {Field} from '../parts/Field';
import {Line} from '../parts/Line';
import {DialogHeader, MemberDialog} from './MemberDialog';
import {Member, UsageBar} from './memberParts';
import {MemberRights} from './MemberRights';
import {useMemberQuota} from './useMemberQuota';

interface MemberFormProps {
  orgId: number;
  /** As the page lists him. */
  member: OrganizationMember;
  avatarBackgroundColor: string;
  onClose: () => void;
  /** The quota, the members or their leader have changed. `onClose` follows. */
  onSuccess: () => void;
}

type EditMemberQuotaModalProps = Omit<MemberFormProps, 'member'> & {
  visible: boolean;
  member: OrganizationMember | null;
};

/** One member: his month's use, his quota, and what else the viewer may do about him. */
export function EditMemberQuotaModal({visible, member, ...form}: EditMemberQuotaModalProps) {
  return (
    <MemberDialog label="编辑成员" visible={visible && member !== null} onClose={form.onClose}>
      {/* A form for each member, so that no late answer about one reaches another's. */}
      {member && <MemberForm key={member.user_id} {...form} member={member} />}
    </MemberDialog>
  );
}

function MemberForm({orgId, member: listed, avatarBackgroundColor, onClose, onSuccess}: MemberFormProps) {
  const {Colors} = useThemeContext();
  function finish() {
    onSuccess();
    onClose();
  }
  const {member, entry, setEntry, isUsedUp, isSaving, save} = useMemberQuota(orgId, listed, finish);
  const quota = getQuotaDisplayInfo(member.quota);

  return (
    <>
      <DialogHeader onClose={onClose}>
        <Member member={member} color={avatarBackgroundColor} />
      </DialogHeader>
      <ScrollView style={styles.body} contentContainerStyle={styles.sections}>
        <View style={styles.section}>
          <Line isBold>基本信息</Line>
          <Fact label="加入时间">
            <Line>{getJoinDate(member)}</Line>
          </Fact>
          <Fact label="账号状态">
            <Line color={member.status === 'active' ? STATUS_ACTIVE_COLOR : undefined}>
              {getAccountStatusEditLabel(member.status)}
            </Line>
          </Fact>
        </View>
        <View style={[styles.section, styles.usage, {backgroundColor: Colors.BG_2}]}>
          <Fact label="本月积分使用">
            <Line isBold color={Colors.BRAND_1}>{`${quota.usedLabel} / ${quota.totalLabel}`}</Line>
          </Fact>
          <UsageBar quota={quota} height={6} />
        </View>
        <View style={styles.section}>
          <View style={styles.spread}>
            <Line isBold>月度积分配额</Line>
            <Line size={12} isMuted>
              每月1日重置
            </Line>
          </View>
          <Field
            placeholder="请输入配额"
            keyboardType="numeric"
            value={entry}
            onChangeText={setEntry}
            onSubmitEditing={save}
            after={<Line isMuted>积分/月</Line>}
            style={styles.tall}
          />
          {isUsedUp && (
            <Line role="alert" size={12} color={Colors.RED}>
              {`该成员本月已使用 ${quota.usedLabel}，按此配额本月将无法继续使用`}
            </Line>
          )}
        </View>
        <MemberRights orgId={orgId} listed={listed} member={member} onDone={finish} />
      </ScrollView>
      <View style={[styles.footer, {borderColor: Colors.BORDER_1}]}>
        <Button text="取消" onPress={onClose} style={[styles.tall, styles.half]} />
        <Button
          text="保存修改"
          color={Colors.BRAND_1}
          disabled={isSaving}
          onPress={save}
          style={[styles.tall, styles.half]}
        />
      </View>
    </>
  );
}

function Fact({label, children}: PropsWithChildren<{label: string}>) {
  return (
    <View style={styles.spread}>
      <Line isMuted>{label}</Line>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  body: {maxHeight: 600},
  sections: {gap: 20, paddingHorizontal: 24, paddingVertical: 20},
  section: {gap: 10},
  usage: {padding: 16, borderRadius: 12},
  spread: {flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between'},
  footer: {flexDirection: 'row', gap: 12, paddingHorizontal: 24, paddingVertical: 16, borderTopWidth: 1},
  tall: {height: 40},
  half: {flex: 1},
});
