import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import type {SharingGroup} from '@/api/sharing';
import type {ChatMessage} from '@/state/chat/types';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import type {LoadPhase} from '@/core/loadPhase';

/** A conversation as the visitor of its link reads it. */
export interface SharedChat {
  group: SharingGroup;
  messages: ChatMessage[];
}

/** The operations stay the same for the whole run of the app. */
export interface SharingContextValue {
  /** The conversation that a link's public page shows, and its messages. */
  group: SharingGroup | undefined;
  groupMessages: ChatMessage[];
  /** There is no group because nobody answered, which says nothing against the link. */
  isGroupUnanswered: boolean;
  /** The user's own share links, the newest first. */
  groups: SharingGroup[];
  groupsPhase: LoadPhase;
  /** Reads a shared conversation by the key in its link. */
  refreshByHash(hash: string): Promise<SharedChat | undefined>;
  refreshGroups(): Promise<SharingGroup[]>;
  /** Makes a link to the given messages of a chat, or tells why there is none. */
  createSharing(
    name: string,
    messageIds: number[],
    chatId: number,
  ): Promise<{group: SharingGroup} | undefined>;
  /** Deletes a link for good; tells whether it is gone. */
  deleteSharing(id: number): Promise<boolean>;
  /** Messages are being chosen for a share link or a picture. */
  chatSharingMode: boolean;
  setChatSharingMode(isOn: boolean): void;
  shareImageGenerating: boolean;
  /** Turns messages into one picture, shown in the given order, which the user can look at and save. */
  generateShareImageFromMessages(messages: ChatMessage[]): Promise<void>;
}

// Apart from the provider, which draws messages for its pictures, while messages read this context.
export const SharingContext = createContext<StoreApi<SharingContextValue> | null>(null);

export const useSharingContext = createAccessor(
  SharingContext,
  'useSharingContext must be used within a SharingProvider',
);

export const useSharingStore = createStoreAccessor(
  SharingContext,
  'useSharingStore must be used within a SharingProvider',
);
