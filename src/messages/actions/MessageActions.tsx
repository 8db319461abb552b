import {useState} from 'react';
import type {ChatMessageBubbleProps} from '../bubble/props';
import {ActionBar} from './ActionBar';
import type {SheetName} from './AllSheets';
import {MessageSheets} from './MessageSheets';

type MessageActionsProps = Pick<
  ChatMessageBubbleProps,
  'message' | 'mode' | 'onSetMessages' | 'onFindPairMessageIds'
> & {
  /** False takes the bar away and leaves an open sheet with what was typed there. */
  isBarShown: boolean;
  /** The message's id and its partner's. */
  pair: number[];
  onRetry: () => void;
};

/** The action bar with the sheets that it opens. */
export function MessageActions({
  message,
  mode,
  onSetMessages,
  onFindPairMessageIds,
  isBarShown,
  pair,
  onRetry,
}: MessageActionsProps) {
  // Hardly any message ever opens a sheet, and even a closed one has to be built.
  const [opened, setOpened] = useState<{sheet: SheetName; count: number}>();
  return (
    <>
      {isBarShown && (
        <ActionBar
          message={message}
          isShared={mode === 'sharing'}
          pair={pair}
          onSetMessages={onSetMessages}
          onRetry={onRetry}
          onOpen={sheet => setOpened(before => ({sheet, count: (before?.count ?? 0) + 1}))}
        />
      )}
      {opened && (
        <MessageSheets
          // Each press finds its sheet as new.
          key={opened.count}
          message={message}
          sheet={opened.sheet}
          onSetMessages={onSetMessages}
          onFindPairMessageIds={onFindPairMessageIds}
        />
      )}
    </>
  );
}
