import type {SharingGroup} from '@/api/sharing';
import {useToast} from '@/core/toast';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {DeletionQuestion} from '@/ui/layers/DeletionQuestion';
import {linkName, sharedOn} from './ShareLinkRow';

interface DeleteLinkDialogProps {
  link: SharingGroup | undefined;
  onClose: () => void;
}

/** Asks before a link is taken back for good. */
export function DeleteLinkDialog({link, onClose}: DeleteLinkDialogProps) {
  const {showSuccess} = useToast();
  const deleteSharing = useSharingContext(sharing => sharing.deleteSharing);
  const when = link && sharedOn(link);

  async function remove({id}: SharingGroup) {
    const isDeleted = await deleteSharing(id);
    if (isDeleted) showSuccess('分享链接已删除');
    return isDeleted;
  }

  return (
    <DeletionQuestion
      subject={link}
      title="永久删除共享链接"
      description={
        link &&
        `将删除「${linkName(link)}」${when && `（${when}）`}。删除后，该共享链接将不可恢复。确认删除吗？`
      }
      onDelete={remove}
      onClose={onClose}
    />
  );
}
