import type {ReactNode} from 'react';
import {Text} from 'react-native';
import type {OrganizationMember} from '@/api/organizationRecords';
import {ROUTES} from '@/core/constants';
import {showToast} from '@/core/toast';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {getMemberDisplayName, hasJoined} from '@/state/org/memberDisplay';
import {useOrgContext} from '@/state/org/OrgProvider';
import {LEAD_HANDED_OVER} from '@/state/org/teamNews';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal, type GeneralModalProps} from '@/ui/layers/GeneralModal';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {useTellRefusal} from '../parts/useTellRefusal';

interface MemberDialogProps {
  orgId: number;
  /** Whom it asks about; null while it is closed. */
  member: OrganizationMember | null;
  onClose: () => void;
  /** The change went through, and the dialog has closed. */
  onDone: () => void;
}

export function RemoveMemberDialog({orgId, member, onClose, onDone}: MemberDialogProps) {
  const {Colors} = useThemeContext();
  const tellRefusal = useTellRefusal();
  const removeUser = useOrgContext(org => org.removeOrganizationUser);
  const viewMember = useNavigationContext(workspace => workspace.setSelectedOrgMemberUserId);
  const openPath = useSimpleNavigation(router => router.navigate);

  async function remove({user_id}: OrganizationMember) {
    const result = await removeUser(orgId, user_id);
    if (!result.success) return tellRefusal(result, '移除失败，请稍后重试');
    showToast('成员已移除', 'success');
    onClose();
    onDone();
  }

  function lookAtCustomers({user_id}: OrganizationMember) {
    onClose();
    viewMember(user_id);
    openPath(ROUTES.CUSTOMER);
  }

  return (
    <Confirmation
      member={member}
      title="移除成员"
      ask={name => `确定将「${name}」从团队中移除？移除后该成员将无法使用企业权益。`}
      more={member && hasJoined(member) && <OutOfReach onLook={() => lookAtCustomers(member)} />}
      confirmText="移除"
      confirmButtonColor={Colors.RED_DARK}
      change={remove}
      onClose={onClose}
    />
  );
}

/** What he has found and written goes with him. */
function OutOfReach({onLook}: {onLook: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <>
      {'您也将无法再查看该成员的潜客、对话和文件，如需保留请先导出。'}
      <Text role="link" onPress={onLook} style={{color: Colors.BRAND_1}}>
        查看该成员的潜客
      </Text>
    </>
  );
}

export function TransferDialog({orgId, member, onClose, onDone}: MemberDialogProps) {
  const tellRefusal = useTellRefusal();
  const transferSuperAdmin = useOrgContext(org => org.transferSuperAdmin);
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);

  async function transfer({user_id}: OrganizationMember) {
    const result = await transferSuperAdmin(orgId, {new_super_admin_user_id: user_id});
    if (!result.success) return tellRefusal(result, '移交失败，请稍后重试');
    onClose();
    // The store tells it, which sees the new role.
    if (!(await refreshUserInfo())) showToast(LEAD_HANDED_OVER, 'success');
    onDone();
  }

  return (
    <Confirmation
      member={member}
      title="移交管理员权限"
      ask={name =>
        `确定将超级管理员权限移交给「${name}」？移交后你的账号将降级为普通成员，已设置的配额将会保留。`
      }
      confirmText="确认移交"
      change={transfer}
      onClose={onClose}
    />
  );
}

interface ConfirmationProps extends Pick<GeneralModalProps, 'title' | 'confirmText' | 'confirmButtonColor'> {
  member: OrganizationMember | null;
  ask: (name: string) => string;
  more?: ReactNode;
  change: (member: OrganizationMember) => Promise<void>;
  onClose: () => void;
}

/** Cannot be closed while its change is under way. */
function Confirmation({member, ask, more, change, onClose, ...look}: ConfirmationProps) {
  const [isChanging, run] = useOneAtATime();
  return (
    <GeneralModal
      {...look}
      type="confirm"
      width={420}
      visible={member !== null}
      description={
        member && (
          <>
            {ask(getMemberDisplayName(member))}
            {more}
          </>
        )
      }
      confirmDisabled={isChanging}
      onConfirm={() => member && run(() => change(member))}
      onClose={() => !isChanging && onClose()}
    />
  );
}
