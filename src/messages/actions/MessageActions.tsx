import type {ChatMessageBubbleProps} from '../bubble/props';
import {ActionBar} from './ActionBar';
import {DeleteDialog} from './DeleteDialog';
import {FeedbackSheet} from './FeedbackSheet';
import {useDeletion} from './useDeletion';
import {useFeedback} from './useFeedback';
import {useOnceOpened} from './useOnceOpened';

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

/** The action bar with the sheets that it opens. */
export function MessageActions({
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
  const deletion = useDeletion({message, onSetMessages, onFindPairMessageIds});
  const hasFeedbackSheet = useOnceOpened(feedback.sheet.isOpen);
  const hasDeleteDialog = useOnceOpened(deletion.isAsking);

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
          onDelete={deletion.handleDeleteMessage}
        />
      )}
      {hasFeedbackSheet && <FeedbackSheet feedback={feedback} />}
      {hasDeleteDialog && <DeleteDialog isQuestion={message.type === 'USER'} deletion={deletion} />}
    </>
  );
}
