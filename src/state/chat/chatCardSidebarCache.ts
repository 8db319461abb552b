import type {ProspectCompany} from '@/api/prospects';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import type {PanelTab} from './panel/panelTabs';
import {
  getMessageReportStorageKey,
  normalizeReportFileKey,
  parseReportKeyFromReportTabKey,
} from './reportKeys';
import type {ChatId, ChatMessage} from './types';

/** The side panel opens by itself this long after its chat. */
export const CHAT_CARD_SIDEBAR_AUTO_OPEN_DELAY_MS = 500;

const STORED: StorageOptions = {namespace: 'chat', type: 'local'};

interface SidebarTab {
  key: string;
  label: string;
  activeTextColor?: string;
  /** The file that the tab shows, where it is known. */
  reportKey?: string;
  filesBefore?: string[];
}

/** An open tab of the side panel as it is stored. What it shows besides its label follows from the key. */
export interface SidebarTabSnapshot extends SidebarTab {
  chatCardId?: number;
  companyBasicId?: number;
  linkedChatId?: string;
  fileId?: string;
  reportKey?: string;
  messageId?: string;
}

export interface ChatCardSidebarCache {
  tabs: SidebarTabSnapshot[];
  /** Empty when no tab is in front. */
  activeKey: string;
  sidebarOpen: boolean;
}

export interface SidebarContext {
  companies: readonly Pick<ProspectCompany, 'id' | 'chats'>[];
  displayMessages: readonly ChatMessage[];
}

const storageKey = (chatId: ChatId) => `chat_card_sidebar_${chatId}`;

/** The tabs that were open beside a chat, or null. Never fails. */
export async function loadChatCardSidebarCache(chatId: ChatId): Promise<ChatCardSidebarCache | null> {
  try {
    return await getGlobalStorageManager().get<ChatCardSidebarCache>(storageKey(chatId), STORED);
  } catch (error) {
    console.error('[chatCardSidebarCache] Failed to load:', error);
    return null;
  }
}

export async function saveChatCardSidebarCache(chatId: ChatId, state: ChatCardSidebarCache): Promise<void> {
  try {
    await getGlobalStorageManager().set(storageKey(chatId), state, STORED);
  } catch (error) {
    console.error('[chatCardSidebarCache] Failed to save:', error);
  }
}

export async function removeChatCardSidebarCache(chatId: ChatId): Promise<void> {
  try {
    await getGlobalStorageManager().remove(storageKey(chatId), STORED);
  } catch (error) {
    console.error('[chatCardSidebarCache] Failed to remove:', error);
  }
}

function companyReportKey(companyBasicId: number, fileId: string, {companies}: SidebarContext) {
  const company = companies.find(({id}) => id === companyBasicId);
  const keyInChat = ({files}: NonNullable<ProspectCompany['chats']>[number]) =>
    Array.isArray(files) ? files.find(({id}) => String(id) === fileId)?.key : undefined;
  return company?.chats?.map(keyInChat).find(Boolean);
}

type TabForm = [pattern: RegExp, read: (found: string[], context: SidebarContext, tab: SidebarTab) => object];

/** The keys of each kind of tab, and what each tells for bringing the tab back. */
const TAB_FORMS: Record<PanelTab['kind'], TabForm[]> = {
  list: [[/^chat-card-(\d+)$/, ([id]) => ({chatCardId: Number(id)})]],
  company: [
    [/^company-(\d+)$/, ([id]) => ({companyBasicId: Number(id)})],
    [/^company-(\d+)-chat-(.+)$/s, ([id, linkedChatId]) => ({companyBasicId: Number(id), linkedChatId})],
  ],
  report: [
    [
      /^company-(\d+)-report-(.+)$/s,
      ([id, fileId = ''], context) => ({
        companyBasicId: Number(id),
        fileId,
        reportKey: companyReportKey(Number(id), fileId, context),
      }),
    ],
    [
      /^message-report-(.+)$/s,
      ([messageId], {displayMessages}, {reportKey, filesBefore}) => ({
        messageId,
        filesBefore,
        reportKey:
          getMessageReportStorageKey(
            displayMessages.find(({id}) => String(id) === messageId),
            reportKey,
          ) || undefined,
      }),
    ],
    [
      /^(report-key-.+)$/s,
      // The key has "--" for each "/", and a file's name may have some of its own.
      ([key = ''], _context, {reportKey}) => ({
        reportKey: normalizeReportFileKey(reportKey) || parseReportKeyFromReportTabKey(key),
      }),
    ],
    [/^chat-file-(.+)$/s, ([fileId]) => ({fileId})],
  ],
};

export function snapshotFromTab(tab: SidebarTab, context: SidebarContext): SidebarTabSnapshot {
  const {key, label, activeTextColor} = tab;
  for (const [pattern, read] of Object.values(TAB_FORMS).flat()) {
    const found = pattern.exec(key);
    if (found) return {key, label, activeTextColor, ...read(found.slice(1), context, tab)};
  }
  return {key, label, activeTextColor};
}

export const snapshotsFromTabs = (tabs: readonly SidebarTab[], context: SidebarContext) =>
  tabs.map(tab => snapshotFromTab(tab, context));

export const buildCacheFromSidebarState = (
  tabs: readonly SidebarTab[],
  activeKey: string,
  sidebarOpen: boolean,
  context: SidebarContext,
): ChatCardSidebarCache => ({tabs: snapshotsFromTabs(tabs, context), activeKey, sidebarOpen});
