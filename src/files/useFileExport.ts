import {useState} from 'react';
import type {DocumentFormat} from '@/api/files';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import type {FileItem} from '@/workspace/types';
import {exportFile} from './exportFile';

export type ExportFailureTexts = Readonly<Record<DocumentFormat, string>>;

/** Exports the shown report. Apart from loading: an export that ends must not uncover a file still on its way. */
export function useFileExport(file: FileItem | null, markdown: string, failureTexts: ExportFailureTexts) {
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  const [running, setRunning] = useState(0);

  async function run(format: DocumentFormat) {
    if (!markdown) {
      showToast('当前没有可导出的内容', 'warning');
      return;
    }
    let isWaiting = true;
    const stopWaiting = () => {
      if (isWaiting) setRunning(count => count - 1);
      isWaiting = false;
    };
    setRunning(count => count + 1);
    await exportFile({
      format,
      file,
      markdown,
      accessToken,
      failureText: failureTexts[format],
      onConverted: stopWaiting,
    });
    stopWaiting();
  }

  return {isExporting: running > 0, exportAs: (format: DocumentFormat) => void run(format)};
}
