import {useEffect, useEffectEvent, useState} from 'react';
import {readStoredText} from '@/api/files';
import {isMissing} from '@/api/results';
import {getSharingFileByKey} from '@/api/sharing';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useRetryByItself} from '@/ui/states/useRetryByItself';

export type ReportMode = 'normal' | 'sharing';

async function downloadSharedReport(fileKey: string): Promise<string> {
  const {success, data, error} = await getSharingFileByKey(fileKey);
  if (!success || !data) throw new Error(error || 'Failed to get sharing report file');
  return data.content ?? '';
}

interface Download {
  fileKey: string;
  text?: string;
  hasFailed?: boolean;
  isGone?: boolean;
}

/** The stored text of a report, downloaded once. Nothing is asked for while `fileKey` is empty. */
export function useFinalReport(fileKey: string, mode: ReportMode, onDownloaded: (text: string) => void) {
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  const [last, setDownload] = useState<Download>();
  // What came for another report is as good as nothing.
  const download = last?.fileKey === fileKey ? last : undefined;
  const isWanted = fileKey !== '' && download?.text === undefined;
  const hasFailed = download?.hasFailed ?? false;
  const [tries, setTries] = useState(0);
  const retry = () => setTries(count => count + 1);
  const isGone = download?.isGone ?? false;
  useRetryByItself(hasFailed && !isGone, retry);
  const tell = useEffectEvent(onDownloaded);

  useEffect(() => {
    if (!isWanted) return;
    let isCurrent = true;
    const fetchFinalReport = async () => {
      setDownload(undefined);
      try {
        const text = await (mode === 'sharing'
          ? downloadSharedReport(fileKey)
          : readStoredText(`files/${fileKey}`, accessToken));
        if (!isCurrent) return;
        setDownload({fileKey, text});
        tell(text);
      } catch (error) {
        console.error('[ReportPreviewSidebar] Failed to download report:', error);
        if (isCurrent) setDownload({fileKey, hasFailed: true, isGone: isMissing(error)});
      }
    };
    void fetchFinalReport();
    return () => {
      isCurrent = false;
    };
  }, [accessToken, fileKey, isWanted, mode, tries]);

  return {
    text: download?.text ?? '',
    isLoading: isWanted && !hasFailed,
    hasFailed,
    /** It was deleted, here or elsewhere. */
    isGone,
    retry,
  };
}
