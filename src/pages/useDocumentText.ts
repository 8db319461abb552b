import {useEffect, useState} from 'react';
import {getLatestDocumentationByKey, type DocumentationKey} from '@/api/documentation';
import {takeAnswer} from '@/core/takeAnswer';

/** A legal text in the version that holds now. Empty until it is there, and for good when it cannot be had. */
export function useDocumentText(documentKey: DocumentationKey): string {
  const [text, setText] = useState('');
  useEffect(() => {
    function logFailure(failure: unknown) {
      const name = documentKey.toLowerCase().replace('_', ' ');
      console.error(`Failed to fetch ${name} content:`, failure);
    }
    return takeAnswer(
      getLatestDocumentationByKey(documentKey),
      document => (document ? setText(document.content || '') : logFailure(new Error('There is none'))),
      logFailure,
    );
  }, [documentKey]);
  return text;
}
