import {StyleSheet, Text} from 'react-native';
import type {InvitationAnswer} from '@/api/organization';
import {refusalText} from '@/core/request/failureText';
import {useToast} from '@/core/toast';
import {EVEN_LINES} from '@/device/views/evenLines';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {useQuietMoment} from '@/ui/layers/useQuietMoment';
import {useIsCompact} from '@/ui/useIsCompact';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOrgContext} from '@/state/org/OrgProvider';

interface OrgInvitationModalProps {
  visible: boolean;
  orgId: number;
  orgName: string;
  /** After an answer has gone through and the user's record is loaded again. */
  onCompleted: () => void;
}

/** Asks the user whether to join the organisation that invited them. It stays until there is an answer, or no invitation any more. */
export function OrgInvitationModal({visible, orgId, orgName, onCompleted}: OrgInvitationModalProps) {
  const isCompact = useIsCompact();
  const isShown = useQuietMoment(visible);
  const {showError} = useToast();
  const respond = useOrgContext(org => org.respondOrganizationInvitation);
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  const {Colors} = useThemeContext();
  const [isBusy, run] = useOneAtATime();

  const answer = (action: InvitationAnswer) =>
    run(async () => {
      const {success, error} = await respond(orgId, {action});
      const user = await refreshUserInfo().catch(() => undefined);
      if (success) onCompleted();
      // An invitation that no longer stands goes away with a word of its own.
      else if (!user || (user.org_status === 'pending' && user.org_id === orgId))
        showError(refusalText(error, '操作失败，请稍后重试'));
    });

  return (
    <GeneralModal
      visible={isShown}
      onClose={() => void answer('reject')}
      closable={false}
      fromBottom={isCompact}
      width={isCompact ? undefined : 420}
      title="团队邀请"
      formContent={
        <Text {...EVEN_LINES} style={[styles.question, {color: Colors.TEXT_1}]}>
          {`您被邀请进入团队${orgName.trim() || '未知团队'}，是否同意加入该团队？`}
        </Text>
      }
      cancelText="拒绝"
      confirmText="接受"
      confirmDisabled={isBusy}
      onConfirm={() => answer('accept')}
    />
  );
}

const styles = StyleSheet.create({question: {fontSize: 14, lineHeight: 22}});
