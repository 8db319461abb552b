import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';
import {DeletionQuestion} from '@/ui/layers/DeletionQuestion';
import {fileTimeOf} from './FileOrigin';

interface DeleteFileDialogProps {
  file: FileItem | undefined;
  confirmText?: string;
  onClose: () => void;
}

/** Asks before a file is deleted for good. */
export function DeleteFileDialog({file, confirmText = '删除', onClose}: DeleteFileDialogProps) {
  const deleteFile = useNavigationContext(workspace => workspace.deleteFile);
  return (
    <DeletionQuestion
      subject={file}
      title="永久删除文件"
      description={
        file &&
        `将删除「${file.meta.file_name || '未知文件'}」（${fileTimeOf(file)}）。删除后，该文件将不可恢复。确认删除吗？`
      }
      confirmText={confirmText}
      onDelete={({id}) => deleteFile(id)}
      onClose={onClose}
    />
  );
}
