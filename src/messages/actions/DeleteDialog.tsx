import {DeletionDialog} from '@/ui/layers/DeletionDialog';
import type {useDeletion} from './useDeletion';

interface DeleteDialogProps {
  isQuestion: boolean;
  deletion: ReturnType<typeof useDeletion>;
}

export function DeleteDialog({isQuestion, deletion}: DeleteDialogProps) {
  return (
    <DeletionDialog
      type="form"
      title="删除消息"
      description={
        isQuestion
          ? '本操作将会删除本条与AI的回答，消息将不可恢复。确认删除吗？'
          : '本操作将会删除本条消息和该消息的提问，消息将不可恢复。确认删除吗？'
      }
      visible={deletion.isAsking}
      onClose={deletion.cancel}
      cancelText="取消"
      confirmText="删除"
      onConfirm={deletion.handleConfirmDelete}
    />
  );
}
