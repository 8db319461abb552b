export interface StandMessage {
  id: string;
  /** "left" is the buyer. */
  side: 'left' | 'right' | 'both' | 'none';
  type?: number | string;
  /** Milliseconds since the epoch. */
  time?: number;
  name?: string;
  html: string;
  /** Set on the message's node last; null takes one away. */
  attributes?: Record<string, string | null>;
}

export interface BuyerCard {
  company: string;
  email: string;
  registered: string;
  tags: string[];
  country: string;
  /** "de" */
  flag: string;
}

/** As the backend keeps it in `activity_90_days`. */
export interface BuyerActivity {
  summary: Record<
    'productViews' | 'validInquiries' | 'validRfqs' | 'loginDays' | 'spamInquiries' | 'blacklisted',
    string
  >;
  recentSearches: string;
  preferredIndustries: string;
  latestProductInquiriesImages: string[];
  totalTransactions: Record<'totalTransactions' | 'totalTransactionVolumeUsd' | 'disputes', string>;
}

export interface StandConversation {
  cid?: string;
  /** The buyer's account. */
  id?: string;
  name?: string;
  unread?: number | string;
  /** Of the last change; default: the last message's. */
  time?: number;
  tags?: {text: string; color: string}[];
  card?: BuyerCard;
  activity?: BuyerActivity;
  /** Oldest first. */
  messages: StandMessage[];
  /** What the buyer and an earlier seller wrote. */
  transferred?: StandMessage[];
}

export type Piece =
  'list' | 'scroller' | 'messages' | 'editor' | 'send' | 'dialog' | 'card' | 'behaviour' | 'label';

/** In milliseconds; of a pair, each time any length between the two. */
export type Delay = number | [least: number, most: number];

export interface Delays {
  /** From the load to the list. */
  list: Delay;
  /** From the list's end to further rows. */
  fetch: Delay;
  /** From a click to the conversation's messages. */
  open: Delay;
  /** From the messages to the customer card, and from there to the behaviour card. */
  card: Delay;
  /** From the key to older messages. */
  older: Delay;
  /** From a click on the transfer link to its panel. */
  panel: Delay;
  /** From the load to the seller's name, and to `window.aliId`. */
  id: Delay;
  /** From a load to the next one. With 0 the page stays. */
  reload: Delay;
}

export interface StandOptions extends Delays {
  hide: Piece[];
  variant?: 'frame' | 'sizer' | 'card' | 'colon';
}

export type Sent = {cid: string; text: string} | {cid: string; name: string; type: string; bytes: number};

export interface StandState {
  seller: {id: string; name: string};
  /** Plain conversations fill the list up to so many. */
  rows?: number;
  conversations: StandConversation[];
  options?: Partial<StandOptions>;
  /** What buyers will write by themselves, one every few minutes. */
  coming?: {cid: string; html: string}[];
  log?: Sent[];
}

/** `window.stand`, on each of the three pages. */
interface StandControls {
  load(state: StandState): void;
  set(options: Partial<StandOptions>): void;
  receive(cid: string, text: string): void;
  signIn(): void;
  signOut(): void;
  /** What was sent, oldest first. */
  readonly log: Sent[];
}

declare global {
  interface Window {
    stand: StandControls;
  }
}
