import type {Lane} from '@/onetalk/calls/lane';
import type {SessionDetail} from '@/onetalk/protocol';

/** What the operations on the inbox know of one another, and no screen needs to. */
export interface InquiryProgress {
  /** Rises when the inbox is left. What was asked before belongs to another seller. */
  seller: number;
  /** Rises with every opening too. The remaining steps of an older one are not taken. */
  opening: number;
  /** The question to the backend who the buyer is that was opened last. */
  lookUp?: Promise<string>;
  /** The conversation that the page has open, and tells of by itself. */
  followed?: string;
  /** By conversation: what was last handed on to the backend, and what that has taken. */
  readonly handedOn: Map<string, SessionDetail>;
  readonly stored: Map<string, SessionDetail>;
  /** By conversation: the newest message that the backend has. */
  readonly storedUpTo: Map<string, string | undefined | Promise<string | undefined>>;
  /** By conversation: goes on reading its history, which the page has left for another one. */
  readonly brokenOff: Map<string, () => void>;
  /** What was read of conversations is stored in the order in which it was read. */
  readonly uploads: Lane;
  /** What the backend was told of each listed conversation. */
  readonly storedFacts: Map<string, string>;
  /** The upload of the rows that were listed last, while it runs. */
  listUpload?: Promise<void>;
  /** The pictures among the replies, by the time at which they were chosen. No device keeps them. */
  readonly pictures: Map<number, string>;
  /** Names this tab, or this run of the app, among those that send replies. It holds the lock of that name. */
  sender?: string;
}

/** Takes note of how things stand; the result tells later whether they still do. */
export function unchangedSince(progress: InquiryProgress, what: 'seller' | 'opening'): () => boolean {
  const then = progress[what];
  return () => progress[what] === then;
}
