import {useRef} from 'react';
import {typedSince} from '@/core/typedSince';

const ECHO_MS = 100;

/**
 * A keyboard may still report the sent text, with the line break of the key that sent it where the caret stood. Where
 * nothing is written, that key leaves nothing either.
 */
export function useSentEcho() {
  const sent = useRef<string>(undefined);
  return {
    noteSent(text: string): void {
      sent.current = text;
      setTimeout(() => {
        sent.current = undefined;
      }, ECHO_MS);
    },
    withoutEcho(text: string): string {
      const typed = sent.current === undefined ? text : typedSince(sent.current, text);
      return typed.trim() === '' && typed.includes('\n') ? '' : typed;
    },
  };
}
