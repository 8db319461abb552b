import {useEffect, useEffectEvent} from 'react';
import {readStoredText} from '@/api/files';
import {isMissing, RequestError} from '@/api/results';
import {getSharingFileByKey} from '@/api/sharing';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useAnswer} from '@/core/useAnswer';
import type {MessageId} from '@/state/chat/types';
import {keepFresh} from '@/state/freshness/freshness';

export type ReportMode = 'normal' | 'sharing';

async function downloadSharedReport(fileKey: string): Promise<string> {
  const {data, error, isMissing: isGone} = await getSharingFileByKey(fileKey);
  if (!data) throw new RequestError(error || 'Failed to get sharing report file', isGone ? 404 : 0);
  return data.content;
}

/**
 * The stored text of a report, read anew for each answer that has written it: a second edition keeps the file's key.
 * Nothing is asked for while `fileKey` is empty.
 */
export function useFinalReport(
  fileKey: string,
  writtenBy: MessageId | undefined,
  mode: ReportMode,
  onDownloaded: (text: string) => void,
) {
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  const download = () =>
    mode === 'sharing' ? downloadSharedReport(fileKey) : readStoredText(`files/${fileKey}`, accessToken);
  const {
    data: text,
    phase,
    failure,
    readAgain,
  } = useAnswer(
    `${fileKey} ${writtenBy}`,
    fileKey !== '' && download,
    '[ReportPreviewSidebar] Failed to download report:',
  );

  // A chat's messages tell when one of its reports is written anew, but not who reads it beside a company.
  const compare = useEffectEvent(() => void (phase === 'read' && readAgain()));
  useEffect(() => keepFresh('openReport', compare), []);

  const tell = useEffectEvent(onDownloaded);
  useEffect(() => {
    if (text !== undefined) tell(text);
  }, [text]);

  return {
    text: text ?? '',
    isLoading: fileKey !== '' && phase === 'unread',
    hasFailed: phase === 'failed',
    /** It was deleted, here or elsewhere. */
    isGone: isMissing(failure),
    retry: readAgain,
  };
}
