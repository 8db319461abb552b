import {MarkdownSelectionModal} from '@/markdown/MarkdownSelectionModal';
import type {ChatMessage} from '@/state/chat/types';
import {DeleteDialog} from './DeleteDialog';
import {FeedbackSheet} from './FeedbackSheet';
import type {useDeletion} from './useDeletion';
import type {useFeedback} from './useFeedback';

export interface MessageSheetsProps {
  message: ChatMessage;
  feedback: ReturnType<typeof useFeedback>;
  deletion: ReturnType<typeof useDeletion>;
  isSelectingText: boolean;
  onEndSelecting: () => void;
}

/** What the buttons of a message open. */
export const AllSheets = ({
  message,
  feedback,
  deletion,
  isSelectingText,
  onEndSelecting,
}: MessageSheetsProps) => (
  <>
    <FeedbackSheet feedback={feedback} />
    <MarkdownSelectionModal visible={isSelectingText} onClose={onEndSelecting} content={message.message} />
    <DeleteDialog isQuestion={message.type === 'USER'} deletion={deletion} />
  </>
);
