import {useState} from 'react';
import type {DocumentFormat} from '@/api/files';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {tellGone} from '@/state/freshness/tellRefusal';
import {saveFileCrossPlatform} from '@/ui/saveFileCrossPlatform';
import type {FileItem} from '@/state/workspace/types';
import type {FileContent} from '../page/useFileContent';
import {convertReport} from './convertReport';

export type FileExports = Omit<ReturnType<typeof useFileExport>, 'isExporting'>;

type ExportFailureToasts = Readonly<Record<DocumentFormat, string>>;

/** For what needs the text of a file: false, and the user told why, while there is none. */
export function requireText({text, phase, isGone}: FileContent, ifEmpty: string): boolean {
  const reasons = {
    unread: '文件正在加载，请稍候',
    failed: '文件加载失败，请重试后再操作',
    read: ifEmpty,
  };
  if (!text && isGone) tellGone('文件');
  else if (!text) showToast(reasons[phase], 'warning');
  return text !== '';
}

/** Exports the shown report. Apart from loading: an export that ends must not uncover a file still on its way. */
export function useFileExport(
  file: FileItem | null,
  content: FileContent,
  failureToasts: ExportFailureToasts,
) {
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  const [running, setRunning] = useState(0);

  async function run(format: DocumentFormat) {
    if (!requireText(content, '当前没有可导出的内容')) return;
    setRunning(count => count + 1);
    const document = await convertReport({
      format,
      file,
      markdown: content.text,
      accessToken,
      failureToast: failureToasts[format],
    });
    setRunning(count => count - 1);
    if (document) await saveFileCrossPlatform(document);
  }

  return {
    isExporting: running > 0,
    handleExportAsPDF: () => void run('pdf'),
    handleExportAsDoc: () => void run('docx'),
  };
}
