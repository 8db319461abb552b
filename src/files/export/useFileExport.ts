import {useState} from 'react';
import type {DocumentFormat} from '@/api/files';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {saveFileCrossPlatform} from '@/ui/saveFileCrossPlatform';
import type {FileItem} from '@/state/workspace/types';
import {convertReport} from './convertReport';

export type FileExports = Omit<ReturnType<typeof useFileExport>, 'isExporting'>;

type ExportFailureToasts = Readonly<Record<DocumentFormat, string>>;

/** Exports the shown report. Apart from loading: an export that ends must not uncover a file still on its way. */
export function useFileExport(file: FileItem | null, markdown: string, failureToasts: ExportFailureToasts) {
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  const [running, setRunning] = useState(0);

  async function run(format: DocumentFormat) {
    if (!markdown) {
      showToast('当前没有可导出的内容', 'warning');
      return;
    }
    setRunning(count => count + 1);
    const document = await convertReport({
      format,
      file,
      markdown,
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
