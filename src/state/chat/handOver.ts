import type {ChatId, ChatMessage} from './types';

export type BuyerGaps = Pick<ChatMessage, 'lacks_buyer_news' | 'lacks_buyer_history'>;

/** The assistant reads what the backend holds, so what a buyer has written since has to get there before a question. */
interface HandOver {
  /** The buyer whom the chat is about. */
  aliInquirerId: string;
  /** What is not there when the question goes out. Never fails, and takes seconds at most. */
  lacks: Promise<BuyerGaps>;
}

type BeginHandOver = (chatId: ChatId) => HandOver | undefined;

const none: BeginHandOver = () => undefined;

/** Gives nothing for a chat that is about no buyer: its questions wait for nobody. */
export let beginHandOver = none;

/** Fills the place until the returned function is called. */
export function provideHandOver(begin: BeginHandOver): () => void {
  beginHandOver = begin;
  return () => {
    if (beginHandOver === begin) beginHandOver = none;
  };
}
