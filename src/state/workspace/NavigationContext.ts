import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import type {FavoriteGroup} from '@/api/favorites';
import type {Announcement} from '@/api/notifications';
import type {PlatformAdminStatus} from '@/api/operations';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import type {LoadPhase} from '@/core/loadPhase';
import type {UserInfo} from '@/core/request/types';
import type {ChatMessage} from '@/state/chat/types';
import type {InquirerListItem, InquiryMembers} from './inquiries/types';
import type {
  AppVersionItem,
  Conversation,
  FileItem,
  FileLink,
  LinkableInquirer,
  MobileNavState,
} from './types';

/** Replaces a value; also takes a function of the old one. */
export type Setter<T> = (next: T | ((old: T) => T)) => void;

/** What several screens share, and the administrator's filters. */
export interface SharedMembers {
  isLoading: boolean;
  profileMenuItems: readonly never[];
  selectedProfileItem: unknown;
  onProfileItemSelect(item: unknown): void;
  mobileNavState: MobileNavState;
  /** Merges the given fields. */
  setMobileNavState(changes: Partial<MobileNavState>): void;
  handleMobileConversationSelect(conversation: Conversation): void;
  handleMobileFileSelect(file: FileItem): void;
  handleMobileBack(): void;
  copyTextUsingWebAPI(text: string): Promise<boolean>;
  adminDate: string;
  setAdminDate: Setter<string>;
  specificUserId: string;
  setSpecificUserId: Setter<string>;
  /** The organisation member whose data is viewed; null for the user's own. */
  selectedOrgMemberUserId: string | null;
  setSelectedOrgMemberUserId: Setter<string | null>;
  creditModalOpen: boolean;
  setCreditModalOpen: Setter<boolean>;
  getCreditModalShouldOpenFromWindow(): boolean;
  globalLoading: boolean;
  setGlobalLoading: Setter<boolean>;
  setGlobalLoadingWithDelay(ms: number): void;
}

export interface ConversationMembers {
  /** The placeholder of a new chat, then the chats as the backend orders them. */
  conversations: Conversation[];
  setConversations: Setter<Conversation[]>;
  conversationLoading: boolean;
  chatListLoading: boolean;
  conversationsPhase: LoadPhase;
  selectedChatItem: number | null | undefined;
  setSelectedChatItem: Setter<number | null | undefined>;
  selectedConversation: Conversation | null;
  setSelectedConversation: Setter<Conversation | null>;
  selectedConversationId: number;
  setSelectedConversationId: Setter<number>;
  /** The listed inquirer whom the selected chat is linked to. */
  relatedAliTm: InquirerListItem | null;
  relatedFiles: FileItem[];
  refreshConversations(selectNew?: boolean): Promise<void>;
  onConversationSelect(conversation: Conversation): void;
  handlerSelectConversationById(id: number | string): void;
  /**
   * The same for a chat that may not be in the list, or not exist any more: that is told. Gives whether it is selected.
   * Nothing happens when the answer comes to a user who no longer wishes it.
   */
  openConversation(id: number | string, isWished: () => boolean): Promise<boolean>;
  refreshRelatedInfo(): Promise<void>;
  handleNewChat(): Promise<void>;
  deleteConversation(id: number | string): Promise<boolean | undefined>;
  /** Gives the reason when the server refuses the name. */
  renameChat(id: number, name: string): Promise<string | undefined>;
  /** Deletes a chat that the user never knew of as one. */
  discardConversation(id: number | string): void;
  onRefreshConversationLastMessage(chatId: number | string, text: string, append?: boolean): void;
  creatingNewChat: boolean;
  setCreatingNewChat: Setter<boolean>;
  getPreBuildPrompt(label: string, scene: string): string | undefined;
  handleMobileTabPress(tab: string): void;
}

/** Both give the notice that they posted to the chat, and fail when the backend refuses the change. */
export interface InquirerLinkMembers {
  handleLinkInquirer(inquirer: LinkableInquirer): Promise<ChatMessage | undefined>;
  handleUnlinkInquirer(): Promise<ChatMessage | undefined>;
}

export interface FavoriteMembers {
  isFavoriteMode: boolean;
  setIsFavoriteMode: Setter<boolean>;
  /** The chat window is selecting messages to keep. */
  chatFavoriteMode: boolean;
  setChatFavoriteMode: Setter<boolean>;
  selectedMessages: number[];
  setSelectedMessages: Setter<number[]>;
  selectedGroupId: number | null;
  setSelectedGroupId: Setter<number | null>;
  favoriteChatGroups: FavoriteGroup[];
  setFavoriteChatGroups: Setter<FavoriteGroup[]>;
  favoriteGroupsPhase: LoadPhase;
  refreshFavoriteGroups(): Promise<void>;
  /** Gives the created favourite, or null. */
  createMessageFavorite(chatId: number, messageIds: number[], name: string): Promise<unknown>;
  handleDeleteGroup(id: number): Promise<void>;
}

export interface FileMembers {
  files: FileItem[];
  setFiles: Setter<FileItem[]>;
  fileLoading: boolean;
  filesPhase: LoadPhase;
  selectedFile: FileItem | null;
  refreshFiles(): Promise<FileItem[]>;
  /**
   * Looks for a file that may be newer than the list here. It comes as soon as its page has. False when there is none,
   * and nothing when that can't be said.
   */
  findFile(isWanted: (file: FileItem) => boolean): Promise<FileItem | false | undefined>;
  onFileSelect(file: FileItem | null): void;
  deleteFile(id: number): Promise<void>;
  /** Shows what the server has taken, in the list and on the selected record. */
  changeFile(id: number, changes: Partial<FileItem>): void;
  pinFile(id: number, pinned: boolean): Promise<void>;
  /** Path of the built-in picture of a file type. */
  getFileIcon(type: string): string;
  extractFilePaths(markdown: string): FileLink[];
}

export interface UserMembers {
  /** Known from the session, before the user's record has been read. */
  ownUserId: string | null;
  userInfo: UserInfo | null;
  setUserInfo: Setter<UserInfo | null>;
  userInfoLoading: boolean;
  userPhase: LoadPhase;
  refreshUserInfo(downloadAvatar?: boolean): Promise<UserInfo | undefined>;
  avatarBlobUrl: string | null;
  avatarLoading: boolean;
  clearAvatarBlobUrl(): void;
  getAvatarBackgroundColor(name: string): string;
  /** The user is a platform administrator who may view other users' data. */
  isAdmin: boolean;
  /** What the user may do as an operator of the service; null for everybody else. */
  operatorRights: PlatformAdminStatus | null;
  rightsPhase: LoadPhase;
  /** Newest first. */
  versionList: AppVersionItem[];
  versionsPhase: LoadPhase;
  refreshVersions(): Promise<void>;
  hasNewVersion: boolean;
  notification: Announcement | null;
  notificationPhase: LoadPhase;
  readCurrentNotification(): Promise<void>;
}

/** Everything that the workspace store holds and does. */
export type NavigationContext = SharedMembers &
  ConversationMembers &
  InquirerLinkMembers &
  FavoriteMembers &
  FileMembers &
  InquiryMembers &
  UserMembers;

// Apart from the provider: a page that only reads this needs no store of its own.
export const WorkspaceContext = createContext<StoreApi<NavigationContext> | null>(null);

export const useNavigationContext = createAccessor(
  WorkspaceContext,
  'useNavigationContext must be used within a NavigationProvider',
);

export const useWorkspaceStore = createStoreAccessor(
  WorkspaceContext,
  'useWorkspaceStore must be used within a NavigationProvider',
);
