import {useState} from 'react';
import {useToast} from '@/core/toast';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {DeletionDialog} from '@/ui/layers/DeletionDialog';

interface DeleteLinkDialogProps {
  id: number | undefined;
  onClose: (id?: number) => void;
}

/** Asks before a link is taken back for good. */
export function DeleteLinkDialog({id, onClose}: DeleteLinkDialogProps) {
  const {showSuccess} = useToast();
  const deleteSharing = useSharingContext(sharing => sharing.deleteSharing);
  // The dialog may be closed and ask about another link meanwhile.
  const [deletingId, setDeletingId] = useState<number>();

  async function confirm() {
    if (id === undefined) return;
    setDeletingId(id);
    const isDeleted = await deleteSharing(id);
    setDeletingId(undefined);
    if (!isDeleted) return;
    onClose(id);
    showSuccess('分享链接已删除');
  }

  return (
    <DeletionDialog
      visible={id !== undefined}
      onClose={() => onClose(id)}
      title="永久删除共享链接"
      description="删除后，该共享链接将不可恢复。确认删除吗？"
      cancelText="取消"
      confirmText="确认"
      confirmDisabled={id !== undefined && id === deletingId}
      onConfirm={confirm}
    />
  );
}
