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

/** What the piecemeal page does now one way, now the other. */
export type Choice =
  | 'rowFirst'
  /** The old conversation is emptied first, or else its messages are replaced one by one. */
  | 'emptiesOld'
  | 'behaviourFirst'
  /** The editor is emptied at once, or else when its text stands in the conversation. */
  | 'clearsAtOnce'
  /** A message's data and time are set a moment after its node is there. */
  | 'dataLater';

/** Only the piecemeal page knows these. */
export interface PiecemealOptions {
  /** From one piece of a list, a conversation or a card to the next. */
  piece: Delay;
  /** Between a new message in its row and the same one in the open conversation. */
  lag: Delay;
  /** From a message to its translation. */
  translation: Delay;
  /** From a click on the send button to the message. */
  post: Delay;
  /** How long an own picture has a `blob:` address. */
  upload: Delay;
  /** From one element that is built anew without a change to the next; 0 is never. */
  rebuild: Delay;
  /** No text with this in it is sent. */
  refuses: string;
  /** No picture of more bytes is sent. */
  refusesBytes: number;
  /** The page opens its first conversation by itself. */
  opensFirst: boolean;
  /** What buyers write from now on gets a translation. */
  translates: boolean;
  /** Pages with the same one vary alike. */
  seed: number;
  /** Takes choices away from the seed. */
  always: Partial<Record<Choice, boolean>>;
}

/** In which of its possible ways the piecemeal page works: nobody has seen the real one. */
export interface Habits {
  /** So many conversations, and so many messages, the page fetches at a time. */
  rowsAtOnce: number;
  messagesAtOnce: number;
  /**
   * What an opened conversation shows at first, after a reload too: all, all but its newest messages, or only those.
   * Where the browser has kept them, the rows too come without their newest messages after a reload.
   */
  opens: 'whole' | 'asKept' | 'newestFirst';
  /** From what the browser had kept to the rest. */
  sync: Delay;
  /** Signs such as "😊" are drawn as `<img alt="😊">`. */
  drawsEmoji: boolean;
  /** Addresses are links, and the text of a long one is cut. */
  shortensLinks: boolean;
  /** Each line is a block of its own, and no blank allows a break. */
  setsBlanks: boolean;
  /** A sent message has another id until the server has taken it, for so long. With 0 it has its own from the start. */
  temporaryId: Delay;
  /** What is sent reaches the buyer only when it shows. A page that is gone before has lost it. */
  postsLate: boolean;
  /** From a click on a row to its mark. */
  mark: Delay;
  /** The list's rows stand in any order in the document. */
  shufflesRows: boolean;
  /** From one moment without any row to the next; 0 is never. */
  blink: Delay;
}

export interface StandOptions extends Delays, Partial<PiecemealOptions>, Partial<Habits> {
  hide: Piece[];
  variant?: 'frame' | 'sizer' | 'card' | 'colon';
  /** Which page stands at the inbox's address from the next load on; without it the usual one. */
  page?: 'piecemeal';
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
  /** From the buyer; on the right, an automatic reply or one that the seller writes on another device. */
  receive(cid: string, text: string, side?: 'left' | 'right'): void;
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
