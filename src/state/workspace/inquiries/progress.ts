import type {ReplyTrace} from '@/onetalk/calls/callOneTalk';
import type {Lane} from '@/onetalk/calls/lane';
import type {PendingInquiryMessage, SelectedInquirer} from './types';

/** A typed reply that has not gone out. */
export interface UnsentReply {
  copy: PendingInquiryMessage;
  to: SelectedInquirer;
  trace: ReplyTrace;
}

/** What the operations on the inbox know of one another, and no screen needs to. */
export interface InquiryProgress {
  /** Rises when the inbox is left. What was asked before belongs to another seller. */
  seller: number;
  /** Rises with every opening too. The remaining steps of an older one are not taken. */
  opening: number;
  /** Up to which message the backend has the conversation that was read last. */
  stored?: {cid: string; lastMsgId: string};
  /** What was read of conversations is stored in the order in which it was read. */
  readonly uploads: Lane;
  /** What the backend was told of each listed conversation. */
  readonly storedFacts: Map<string, string>;
  /** The upload of the rows that were listed last, while it runs. */
  listUpload?: Promise<void>;
  /** By `_tempId`. Each shows again whenever its buyer is opened. */
  readonly unsentReplies: Map<string, UnsentReply>;
}

/** Takes note of how things stand; the result tells later whether they still do. */
export function unchangedSince(progress: InquiryProgress, what: 'seller' | 'opening'): () => boolean {
  const then = progress[what];
  return () => progress[what] === then;
}
