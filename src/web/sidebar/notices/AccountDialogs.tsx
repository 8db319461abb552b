import {CreditDetailModal} from '@/credits/CreditDetailModal';
import {CreditModal} from '@/credits/CreditModal';
import {InvitationModal} from '@/credits/invitation/InvitationModal';
import {OrgInvitationModal} from '@/org/OrgInvitationModal';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {BareDialog} from '@/ui/layers/BareDialog';
import {AnnouncementDialog} from './AnnouncementDialog';
import {isOrgInvitationPending, type useAccountDialogs} from './useAccountDialogs';

export function AccountDialogs({
  shown,
  close,
  announcement,
  closeAnnouncement,
}: ReturnType<typeof useAccountDialogs>) {
  return (
    <>
      <MembershipDialog />
      <InvitationModal isOpen={shown === 'invitation'} onClose={close} />
      {shown === 'ledger' && <CreditDetailModal isOpen onClose={close} />}
      <OrgInvitation />
      <AnnouncementDialog announcement={announcement} onClose={closeAnnouncement} />
    </>
  );
}

/** Any screen opens it through the workspace store. */
function MembershipDialog() {
  const isOpen = useNavigationContext(workspace => workspace.creditModalOpen);
  const setIsOpen = useNavigationContext(workspace => workspace.setCreditModalOpen);
  const close = () => setIsOpen(false);
  return (
    <BareDialog label="会员中心" visible={isOpen} onClose={close} glass maxWidth="98%">
      <CreditModal onClose={close} />
    </BareDialog>
  );
}

function OrgInvitation() {
  const invited = useNavigationContext(workspace =>
    isOrgInvitationPending(workspace) ? workspace.userInfo : null,
  );
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  if (!invited?.org_id) return null;
  return (
    <OrgInvitationModal
      visible
      orgId={invited.org_id}
      orgName={invited.org_name ?? ''}
      onCompleted={() => void refreshUserInfo()}
    />
  );
}
