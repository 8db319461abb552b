import type {SessionDetail} from '../../protocol';
import {globals} from './globals';

/** One stay of the page in a conversation, with what tells its content from that of the conversation before. */
export interface Opening {
  cid: string;
  /** The row as it last stood. It may be out of the drawn part of the list. */
  detail: SessionDetail;
  clickedAt: number;
  /** The page has marked its row. Until then the mark may stand on any other. */
  isMarked?: boolean;
  /** From the click on, an unknown message in the chat may still be the former buyer's for so long. */
  settlesInMs: number;
  /** As the row named it at the opening. Where there is one, an empty chat is one that has not come yet. */
  lastMessageId: string;
  /** The conversation before showed no message either. */
  followsEmptyChat: boolean;
  /** The texts of the two cards at the click, unless they were this buyer's own already. */
  formerCard: string;
  formerActivity: string;
  /** The newest message by the row's word, where the chat was seen without it, and since when. */
  awaited?: {id: string; since: number};
  /** Before which message the page has kept silent when it was asked for older ones. */
  firstKey?: string;
  /** Until when it is not read again to look for changes. */
  restsUntil?: number;
}

export interface PageMemory {
  opening?: Opening;
  /** By message: in which conversation it stands, as far as that is known. */
  messageOwners: Map<string, string>;
  /** The same for those that had no id when another conversation was opened. The page may yet give them theirs. */
  namelessOwners: WeakMap<Element, string>;
  /** By the text of a buyer's card: whose it is. */
  cardOwners: Map<string, string>;
  /** By conversation: how far down the list its row was last seen, in pixels. */
  rowPlaces: Map<string, number>;
  /** How long the list was, in pixels, when it was last scrolled to its end, and since when it has been so. */
  listEnd?: {height: number; since: number};
  /** Since when the list has had no rows. */
  emptySince?: number;
  /** The last click on a transfer link, for as long as its history has not been seen to come. */
  openTransfer?: {cid: string; clickedAt: number};
  /** The list as the host last heard of it; nothing while it has yet to hear that there is one. */
  toldList?: string;
  /** The open conversation as the host last heard of it. */
  toldConversation?: string;
  /** Calls that may be moving the list. */
  callsInTurn: number;
  /** Grows with every opening and every reply. A search of an earlier turn has been given up. */
  turn: number;
}

/** Outlives an injection, as the page's content does: calls of the earlier script may still be running. */
export const memory: PageMemory = globals.__oneTalkPageMemory ?? {
  messageOwners: new Map(),
  namelessOwners: new WeakMap(),
  cardOwners: new Map(),
  rowPlaces: new Map(),
  callsInTurn: 0,
  turn: 0,
};
globals.__oneTalkPageMemory = memory;
