import {useState} from 'react';
import {MarkdownSelectionModal} from '@/markdown/MarkdownSelectionModal';
import type {ChatMessageBubbleProps} from '../bubble/props';
import {useCustomerStore} from '@/state/customers/CustomerContext';
import {textWithTables} from '../trade/textWithTables';
import {DeleteDialog} from './DeleteDialog';
import {FeedbackSheet} from './FeedbackSheet';
import {useRating} from './useRating';
import {useSendRating} from './useSendRating';

type SheetProps = Pick<ChatMessageBubbleProps, 'message' | 'onSetMessages' | 'onFindPairMessageIds'>;

function ReasonSheet({message, onSetMessages}: SheetProps) {
  const send = useSendRating(message, onSetMessages);
  return <FeedbackSheet feedback={useRating(send, `message.${message.id}`, {startsOpen: true})} />;
}

function TextSheet({message}: SheetProps) {
  const [isOpen, setIsOpen] = useState(true);
  const {companies} = useCustomerStore().getState();
  return (
    <MarkdownSelectionModal
      visible={isOpen}
      onClose={() => setIsOpen(false)}
      content={textWithTables(message, companies)}
    />
  );
}

const SHEETS = {reason: ReasonSheet, text: TextSheet, deletion: DeleteDialog};

export type SheetName = keyof typeof SHEETS;

/** A sheet is drawn when a button opens it: open from the start, and still there once it is closed. */
export function AllSheets({sheet, ...props}: SheetProps & {sheet: SheetName}) {
  const Sheet = SHEETS[sheet];
  return <Sheet {...props} />;
}
