import type {PendingInquiryMessage} from './types';

/** What the operations on the inbox know of one another, and no screen needs to. */
export interface InquiryProgress {
  /** Rises when the inbox is left. What was asked before belongs to another seller. */
  seller: number;
  /** Rises with every opening too. The remaining steps of an older one are not taken. */
  opening: number;
  /** The backend's id of the inquirer who can be shown again without asking the page… */
  currentInquirerKey: string;
  /** …for as long as this is still the last message of the conversation. */
  storedUpTo?: string;
  /** The upload of the rows that were listed last, while it runs. */
  listUpload?: Promise<void>;
  /** By `_tempId`: typed replies that have not gone out. Each shows again whenever its buyer is opened. */
  readonly unsentReplies: Map<string, PendingInquiryMessage>;
}

/** Takes note of how things stand; the result tells later whether they still do. */
export function unchangedSince(progress: InquiryProgress, what: 'seller' | 'opening'): () => boolean {
  const then = progress[what];
  return () => progress[what] === then;
}
