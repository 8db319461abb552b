import {useCallback, useEffect, useState} from 'react';
import {getLatestDocumentationByKey, type DocumentationKey} from '@/api/documentation';
import type {LoadPhase} from '@/core/loadPhase';
import {takeAnswer} from '@/core/questions';
import {keepFresh} from '@/state/freshness/freshness';

interface DocumentText {
  text: string;
  phase: LoadPhase;
}

async function readText(documentKey: DocumentationKey): Promise<DocumentText> {
  try {
    const document = await getLatestDocumentationByKey(documentKey);
    if (document) return {text: document.content, phase: 'read'};
    throw new Error('There is none');
  } catch (failure) {
    const name = documentKey.toLowerCase().replace('_', ' ');
    console.error(`Failed to fetch ${name} content:`, failure);
    return {text: '', phase: 'failed'};
  }
}

/** A legal text in the version that holds now. */
export function useDocumentText(documentKey: DocumentationKey): DocumentText & {reload: () => Promise<void>} {
  const [held, setHeld] = useState<DocumentText>({text: '', phase: 'unread'});
  useEffect(() => takeAnswer(readText(documentKey), setHeld), [documentKey]);

  const reload = useCallback(async () => setHeld(await readText(documentKey)), [documentKey]);
  const hasFailed = held.phase === 'failed';
  useEffect(() => (hasFailed ? keepFresh('failedLoads', reload) : undefined), [hasFailed, reload]);
  return {...held, reload};
}
