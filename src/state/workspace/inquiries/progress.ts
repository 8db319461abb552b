import type {Lane} from '@/onetalk/calls/lane';
import type {SessionDetail, ShownMessage} from '@/onetalk/protocol';
import type {PendingInquiryMessage, SelectedInquirer} from './types';

/** A reply that the backend does not have yet. */
export interface UnsentReply {
  copy: PendingInquiryMessage;
  to: SelectedInquirer;
  /** What its conversation showed when the page sent it. Without this it has never come so far. */
  before?: ShownMessage[];
  /** The message that the page shows for it, and since when. Its id may yet change. */
  own?: {id: string; since: number};
  /** The seller has deleted it. It may yet come, and is then not to pass for another one. */
  isGivenUp?: boolean;
}

/** What the operations on the inbox know of one another, and no screen needs to. */
export interface InquiryProgress {
  /** Rises when the inbox is left. What was asked before belongs to another seller. */
  seller: number;
  /** Rises with every opening too. The remaining steps of an older one are not taken. */
  opening: number;
  /** The conversation that the page has open, and tells of by itself. */
  followed?: string;
  /** By conversation: what was last handed on to the backend, and what that has taken. */
  readonly handedOn: Map<string, SessionDetail>;
  readonly stored: Map<string, SessionDetail>;
  /** By conversation: the newest message that the backend has. */
  readonly storedUpTo: Map<string, string | undefined | Promise<string | undefined>>;
  /** What was read of conversations is stored in the order in which it was read. */
  readonly uploads: Lane;
  /** What the backend was told of each listed conversation. */
  readonly storedFacts: Map<string, string>;
  /** The upload of the rows that were listed last, while it runs. */
  listUpload?: Promise<void>;
  /** By `_tempId`. Each shows whenever its buyer is opened. */
  readonly unsentReplies: Map<string, UnsentReply>;
}

/** Takes note of how things stand; the result tells later whether they still do. */
export function unchangedSince(progress: InquiryProgress, what: 'seller' | 'opening'): () => boolean {
  const then = progress[what];
  return () => progress[what] === then;
}
