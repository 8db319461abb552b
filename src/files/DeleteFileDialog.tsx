import {useState} from 'react';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {deletingButton, GeneralModal} from '@/ui/GeneralModal';
import {useNavigationContext} from '@/workspace/NavigationProvider';
import type {FileItem} from '@/workspace/types';

export interface DeleteFileDialogProps {
  file: FileItem | undefined;
  onClose: (file?: FileItem) => void;
}

/** Asks before a file is deleted for good. */
export function DeleteFileDialog({file, onClose}: DeleteFileDialogProps) {
  const {Colors} = useThemeContext();
  const deleteFile = useNavigationContext(workspace => workspace.deleteFile);
  const [isDeleting, setIsDeleting] = useState(false);

  async function confirm() {
    if (!file) return;
    setIsDeleting(true);
    await deleteFile(file.id);
    setIsDeleting(false);
    onClose(file);
  }

  return (
    <GeneralModal
      visible={file !== undefined}
      onClose={() => onClose(file)}
      title="永久删除文件"
      description="删除后，该文件将不可恢复。确认删除吗？"
      cancelText="取消"
      confirmText="删除"
      confirmDisabled={isDeleting}
      {...deletingButton(Colors)}
      onConfirm={confirm}
    />
  );
}
