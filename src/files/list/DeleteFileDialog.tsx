import {useState} from 'react';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';
import {DeletionDialog} from '@/ui/layers/DeletionDialog';

interface DeleteFileDialogProps {
  file: FileItem | undefined;
  onClose: (file?: FileItem) => void;
}

/** Asks before a file is deleted for good. */
export function DeleteFileDialog({file, onClose}: DeleteFileDialogProps) {
  const deleteFile = useNavigationContext(workspace => workspace.deleteFile);
  // The dialog may be closed and ask about another file meanwhile.
  const [deleting, setDeleting] = useState<FileItem>();

  async function confirm() {
    if (!file) return;
    setDeleting(file);
    await deleteFile(file.id);
    setDeleting(undefined);
    onClose(file);
  }

  return (
    <DeletionDialog
      visible={file !== undefined}
      onClose={() => onClose(file)}
      title="永久删除文件"
      description="删除后，该文件将不可恢复。确认删除吗？"
      cancelText="取消"
      confirmText="删除"
      confirmDisabled={file !== undefined && file === deleting}
      onConfirm={confirm}
    />
  );
}
