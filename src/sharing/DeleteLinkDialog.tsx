import {useToast} from '@/core/toast';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {DeletionQuestion} from '@/ui/layers/DeletionQuestion';

interface DeleteLinkDialogProps {
  id: number | undefined;
  onClose: () => void;
}

/** Asks before a link is taken back for good. */
export function DeleteLinkDialog({id, onClose}: DeleteLinkDialogProps) {
  const {showSuccess} = useToast();
  const deleteSharing = useSharingContext(sharing => sharing.deleteSharing);

  async function remove(link: number) {
    const isDeleted = await deleteSharing(link);
    if (isDeleted) showSuccess('分享链接已删除');
    return isDeleted;
  }

  return (
    <DeletionQuestion
      subject={id}
      title="永久删除共享链接"
      description="删除后，该共享链接将不可恢复。确认删除吗？"
      onDelete={remove}
      onClose={onClose}
    />
  );
}
