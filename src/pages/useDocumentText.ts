import {useEffect, useState} from 'react';
import {getLatestDocumentationByKey, type DocumentationKey} from '@/api/documentation';

/** A legal text in the version that holds now. Empty until it is there, and for good when it cannot be had. */
export function useDocumentText(documentKey: DocumentationKey): string {
  const [text, setText] = useState('');
  useEffect(() => {
    let isOpen = true;
    getLatestDocumentationByKey(documentKey)
      .then(document => {
        if (!document) throw new Error('There is none');
        if (isOpen) setText(document.content || '');
      })
      .catch(failure => {
        const name = documentKey.toLowerCase().replace('_', ' ');
        console.error(`Failed to fetch ${name} content:`, failure);
      });
    return () => {
      isOpen = false;
    };
  }, [documentKey]);
  return text;
}
