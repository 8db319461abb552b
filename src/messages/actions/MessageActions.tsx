import {memo, useState} from 'react';
import type {ChatMessageBubbleProps} from '../bubble/props';
import {ActionBar} from './ActionBar';
import {MessageSheets} from './MessageSheets';
import {useDeletion} from './useDeletion';
import {useFeedback} from './useFeedback';

type MessageActionsProps = Pick<
  ChatMessageBubbleProps,
  'message' | 'mode' | 'onSetMessages' | 'onFindPairMessageIds'
> & {
  /** False takes the bar away and leaves an open sheet with what was typed there. */
  isBarShown: boolean;
  isOwnChat: boolean;
  /** The message's id and its partner's. */
  pair: number[];
  onRetry: () => void;
};

/**
 * While a message is being written there is no bar, and of its text nothing here shows. Only who the message is
 * still counts, for a sheet that was open before.
 */
const isHiddenAsBefore = (before: MessageActionsProps, after: MessageActionsProps) =>
  !before.isBarShown &&
  !after.isBarShown &&
  (['id', 'chat_id', 'type'] as const).every(name => before.message[name] === after.message[name]);

/** The action bar with the sheets that it opens. */
export const MessageActions = memo(function MessageActions({
  message,
  mode,
  onSetMessages,
  onFindPairMessageIds,
  isBarShown,
  isOwnChat,
  pair,
  onRetry,
}: MessageActionsProps) {
  const feedback = useFeedback(message, onSetMessages);
  const [isSelectingText, setIsSelectingText] = useState(false);
  const deletion = useDeletion({message, onSetMessages, onFindPairMessageIds});
  // Hardly any message ever opens a sheet, and even a closed one has to be built.
  const [wasOpened, setWasOpened] = useState(false);
  if (!wasOpened && (feedback.sheet.isOpen || isSelectingText || deletion.isAsking)) setWasOpened(true);

  return (
    <>
      {isBarShown && (
        <ActionBar
          message={message}
          isOwnChat={isOwnChat}
          isShared={mode === 'sharing'}
          pair={pair}
          onRetry={onRetry}
          onLike={feedback.handleSubmitLikeFeedback}
          onDislike={() => feedback.handleOpenFeedbackModal('DISLIKE')}
          onSelectText={() => setIsSelectingText(true)}
          onDelete={deletion.handleDeleteMessage}
        />
      )}
      {wasOpened && (
        <MessageSheets
          message={message}
          feedback={feedback}
          deletion={deletion}
          isSelectingText={isSelectingText}
          onEndSelecting={() => setIsSelectingText(false)}
        />
      )}
    </>
  );
}, isHiddenAsBefore);
