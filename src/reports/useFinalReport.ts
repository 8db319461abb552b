import {useEffect, useEffectEvent, useState} from 'react';
import {readStoredText} from '@/api/files';
import {isMissing, RequestError} from '@/api/results';
import {getSharingFileByKey} from '@/api/sharing';
import {useAuthContext} from '@/core/session/AuthProvider';
import {takeAnswer} from '@/core/questions';

export type ReportMode = 'normal' | 'sharing';

async function downloadSharedReport(fileKey: string): Promise<string> {
  const {data, error, isMissing: isGone} = await getSharingFileByKey(fileKey);
  if (!data) throw new RequestError(error || 'Failed to get sharing report file', isGone ? 404 : 0);
  return data.content;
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
  const {text, hasFailed = false, isGone = false} = download ?? {};
  const isWanted = fileKey !== '' && text === undefined;

  async function fetchFinalReport(): Promise<Download> {
    try {
      const content = await (mode === 'sharing'
        ? downloadSharedReport(fileKey)
        : readStoredText(`files/${fileKey}`, accessToken));
      return {fileKey, text: content};
    } catch (error) {
      console.error('[ReportPreviewSidebar] Failed to download report:', error);
      return {fileKey, hasFailed: true, isGone: isMissing(error)};
    }
  }
  const startFirst = useEffectEvent(fetchFinalReport);
  useEffect(
    () => (isWanted ? takeAnswer(startFirst(), setDownload) : undefined),
    [accessToken, fileKey, isWanted, mode],
  );

  const tell = useEffectEvent(onDownloaded);
  useEffect(() => {
    if (text !== undefined) tell(text);
  }, [text]);

  return {
    text: text ?? '',
    isLoading: isWanted && !hasFailed,
    hasFailed,
    /** It was deleted, here or elsewhere. */
    isGone,
    async retry() {
      const next = await fetchFinalReport();
      setDownload(held => (held?.fileKey === fileKey && held.hasFailed ? next : held));
    },
  };
}
