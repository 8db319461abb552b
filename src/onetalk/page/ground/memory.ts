import type {SessionMeta} from '../../protocol';
import {globals} from './globals';

/** One stay of the page in a conversation, with what tells its content from that of the conversation before. */
export interface Opening {
  cid: string;
  clickedAt: number;
  /** The row named a last message, so an empty chat is one that has not come yet. */
  hasMessages: boolean;
  /** The conversation before showed no message either. */
  followsEmptyChat: boolean;
  foreignMessageIds: Set<string>;
  /** The texts of the two cards at the click. */
  formerCard: string;
  formerActivity: string;
}

export interface PageMemory {
  opening?: Opening;
  /** By conversation, for those that were clicked. */
  lastMessageIds: Map<string, string>;
  /** By conversation: how far down the list its row was last seen, in pixels. */
  rowPlaces: Map<string, number>;
  /** The last click on a transfer link, for as long as its history has not been seen to come. */
  openTransfer?: {cid: string; clickedAt: number};
  /** By message: for which conversation the transfer panel has shown it. */
  transferOwners: Map<string, string>;
  /** The rows in which the unread check has found news since the list was last read. */
  unlistedNews: SessionMeta[];
  /** Grows with every opening and every reply. A search of an earlier turn has been given up. */
  turn: number;
  repliesUnderWay: number;
}

/** Outlives an injection, as the page's content does: calls of the earlier script may still be running. */
export const memory: PageMemory = globals.__oneTalkPageMemory ?? {
  lastMessageIds: new Map(),
  rowPlaces: new Map(),
  transferOwners: new Map(),
  unlistedNews: [],
  turn: 0,
  repliesUnderWay: 0,
};
globals.__oneTalkPageMemory = memory;
