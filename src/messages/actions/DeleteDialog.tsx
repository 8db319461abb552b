import {DeletionDialog} from '@/ui/layers/DeletionDialog';
import {useDeletion} from './useDeletion';

export function DeleteDialog(deleted: Parameters<typeof useDeletion>[0]) {
  const {isAsking, cancel, handleConfirmDelete} = useDeletion(deleted);
  return (
    <DeletionDialog
      type="form"
      title="删除消息"
      description={
        deleted.message.type === 'USER'
          ? '本操作将会删除本条与AI的回答，消息将不可恢复。确认删除吗？'
          : '本操作将会删除本条消息和该消息的提问，消息将不可恢复。确认删除吗？'
      }
      visible={isAsking}
      onClose={cancel}
      cancelText="取消"
      confirmText="删除"
      onConfirm={handleConfirmDelete}
    />
  );
}
