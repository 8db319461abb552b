import {emitCrossPlatformEvent, onCrossPlatformEvent, type AppEvents} from '@/core/eventBus';
import {isSameId} from '@/core/ids';
import {
  buildCacheFromSidebarState,
  CHAT_CARD_SIDEBAR_AUTO_OPEN_DELAY_MS,
  loadChatCardSidebarCache,
  saveChatCardSidebarCache,
} from '@/state/chat/chatCardSidebarCache';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatId, MessageId} from '@/state/chat/types';
import type {ProspectCompany} from '@/state/customers/types';
import {createPanelStore, type PanelState} from '@/state/chat/panel/panelStore';
import {companyTab, listTab, reportTab, type PanelTab} from '@/state/chat/panel/panelTabs';
import {isOfOtherChat} from './isOfOtherChat';
import {followReports, freeKey, messageReportTab} from './reportTabs';
import {restoreTabs} from './restoreTabs';

const SAVE_DELAY_MS = 300;

type ReportEvent = AppEvents['chat:reportPreviewOpen'];

/** What holds around the panel at the moment. */
export interface PanelSurroundings {
  /** Absent on the page of a share link, where nothing is stored or asked for. */
  chatId: ChatId | undefined;
  chatCardId: number | undefined;
  source: MessageSource;
  companies: ProspectCompany[];
  /** Asks the server. Without an answer nothing is gone. */
  isCompanyGone: (companyId: number) => Promise<boolean>;
  /** The user is ticking companies. Another tab in front would end that. */
  isTicking: () => boolean;
  /** Without room beside the chat the panel would cover it, which it does only when asked to. */
  opensByItself: boolean;
}

/** One stay in one chat. */
interface Visit {
  chatId: ChatId | undefined;
  isRestored: boolean;
  /** The user has closed the panel: it stays so. */
  wasClosed: boolean;
  /** The user's pointer is on the buttons that the panel would move from under it. */
  isAiming?: boolean;
  /** The list for which the panel has been opened, by whomever. */
  shownCardId?: number;
  openTimer?: ReturnType<typeof setTimeout>;
  saveTimer?: ReturnType<typeof setTimeout>;
}

/** How the panel stood beside the chat that was left last. */
let lastLeft:
  (Pick<Visit, 'chatId' | 'wasClosed' | 'shownCardId'> & {panel: Partial<PanelState>}) | undefined;

/** The tabs beside a chat: opens them on request, keeps them for each chat, and shows a chat's prospects unasked. */
export function createChatPanel(first: PanelSurroundings) {
  const store = createPanelStore();
  // Whoever comes back from another page finds the panel as he left it, from the first frame on.
  let found = first.opensByItself && lastLeft?.chatId === first.chatId ? lastLeft : undefined;
  if (found) store.setState(found.panel);
  const streamedReports = new Set<string>();
  let around = first;
  let visit: Visit | undefined;
  let wasInNewChat = false;
  /** The chat in which the user asks about what the panel shows. */
  let nextChatId: ChatId | undefined;
  let isAnnouncing = false;

  /** The sidebar makes room for the panel, and the chat's own list joins the tabs, behind what was asked for. */
  function announce(): void {
    const {chatId, chatCardId} = around;
    if (chatId === undefined) return;
    isAnnouncing = true;
    emitCrossPlatformEvent('chat:chatCardSidebarOpen', {chatCardId});
    isAnnouncing = false;
    const {tabs, replacePanelTabs} = store.getState();
    const list = chatCardId === undefined ? undefined : listTab(chatCardId);
    if (list && !tabs.some(({key}) => key === list.key)) replacePanelTabs([...tabs, list]);
  }

  function open(tab: PanelTab): void {
    const wasOpen = store.getState().isOpen;
    store.getState().openTab(tab);
    if (!wasOpen) announce();
  }

  /** For what an answer brings. */
  function openUnasked(tab: PanelTab): void {
    const {isOpen, tabs, replacePanelTabs} = store.getState();
    if (!isOpen || !around.isTicking()) open(tab);
    else if (!tabs.some(({key}) => key === tab.key)) replacePanelTabs([...tabs, tab]);
  }

  function openList(): void {
    if (around.chatCardId === undefined) return;
    if (visit) visit.shownCardId = around.chatCardId;
    open(listTab(around.chatCardId));
  }

  /** With the tab in front that was there when the panel was last seen, unless the list is new since. */
  function openAsLeft(): void {
    const {tabs, activeKey} = store.getState();
    const front = tabs.find(({key}) => key === activeKey);
    const hasList = tabs.some(tab => tab.kind === 'list' && tab.chatCardId === around.chatCardId);
    if (front && hasList) open(front);
    else openList();
  }

  function scheduleAutoOpen(): void {
    const stay = visit;
    const isDue = ({isRestored, wasClosed, isAiming, shownCardId}: Visit) =>
      isRestored && !wasClosed && !isAiming && around.opensByItself && around.chatCardId !== shownCardId;
    if (!stay || stay.openTimer || !isDue(stay)) return;
    stay.openTimer = setTimeout(() => {
      stay.openTimer = undefined;
      if (isDue(stay) && !store.getState().isOpen) openAsLeft();
      if (store.getState().isOpen) stay.shownCardId = around.chatCardId;
    }, CHAT_CARD_SIDEBAR_AUTO_OPEN_DELAY_MS);
  }

  function save(stay: Visit): void {
    clearTimeout(stay.saveTimer);
    stay.saveTimer = undefined;
    const {tabs, activeKey, isOpen} = store.getState();
    if (tabs.length === 0 || !isCreatedChat(stay.chatId)) return;
    const context = {companies: around.companies, displayMessages: around.source.get()};
    void saveChatCardSidebarCache(stay.chatId, buildCacheFromSidebarState(tabs, activeKey, isOpen, context));
  }

  function planSaving(stay: Visit): void {
    clearTimeout(stay.saveTimer);
    if (stay.isRestored) stay.saveTimer = setTimeout(() => save(stay), SAVE_DELAY_MS);
  }

  function followMessages(): void {
    const {tabs, activeKey, replacePanelTabs} = store.getState();
    const followed = followReports(tabs, activeKey, around.source.get());
    if (followed !== tabs) replacePanelTabs(followed);
  }

  async function restorePanelFromCache(stay: Visit, chatId: ChatId): Promise<void> {
    const stored = await loadChatCardSidebarCache(chatId);
    if (visit !== stay) return;
    const restored = restoreTabs(stored?.tabs);
    const {tabs: asked, activeKey, replacePanelTabs} = store.getState();
    stay.isRestored = true;
    store.setState({activeKey: activeKey || (stored?.activeKey ?? '')});
    replacePanelTabs([...restored, ...asked.filter(({key}) => !restored.some(tab => tab.key === key))]);
    followMessages();
    scheduleAutoOpen();

    for (const tab of restored) {
      if (tab.kind !== 'company' || around.companies.some(({id}) => id === tab.companyId)) continue;
      if (!(await around.isCompanyGone(tab.companyId))) continue;
      if (visit !== stay) return;
      replacePanelTabs(store.getState().tabs.filter(({key}) => key !== tab.key));
    }
  }

  function openCompanyDetailTab({companyId, title}: AppEvents['chat:companyBasicDetailOpen']): void {
    if (!Number.isFinite(Number(companyId ?? NaN))) return;
    const company = around.companies.find(({id}) => isSameId(id, companyId));
    // A company that has not come yet is asked for by its tab.
    open(companyTab(company ?? {id: Number(companyId)}, title));
  }

  function openChatCardTab(event: AppEvents['chat:chatCardSidebarOpen']): void {
    const chatCardId = Number(event.chatCardId ?? NaN);
    if (isAnnouncing || isOfOtherChat(event, around.chatId) || !Number.isFinite(chatCardId)) return;
    // While the list was growing beside the chat the user may have opened one of its companies, or closed the panel.
    if (!event.isAsked && visit?.shownCardId === chatCardId) return;
    (event.isAsked ? open : openUnasked)(listTab(chatCardId, event.chatCardName));
  }

  function openFileReportTab({reportKey: given, reportName}: ReportEvent): void {
    const reportKey = given?.trim();
    if (reportKey) open(reportTab('', reportName?.trim() || `文件 sidebar-${reportKey}`, {reportKey}));
  }

  function openMessageReportTab(mid: MessageId, event: ReportEvent): void {
    // While a report is written the user may read another tab, or close the panel.
    if (!event.isAsked && streamedReports.has(String(mid))) return;
    streamedReports.add(String(mid));
    const {tabs, replacePanelTabs} = store.getState();
    const tab = messageReportTab({...event, mid}, around.source.get(), tabs);
    replacePanelTabs(freeKey(tabs, tab));
    (event.isAsked ? open : openUnasked)(tab);
  }

  function showReport(event: ReportEvent): void {
    if (isOfOtherChat(event, around.chatId)) return;
    if (event.mid === undefined || event.mid === null) openFileReportTab(event);
    else openMessageReportTab(event.mid, event);
  }

  return {
    store,

    follow(now: PanelSurroundings): void {
      around = now;
      scheduleAutoOpen();
    },

    /**
     * Begins the stay in a chat; the returned function ends it. While a first question is creating its chat,
     * the step from the new chat to the created one is nobody's change of chats: the panel stays as it is.
     */
    enter(chatId: ChatId | undefined, isCreating = false): () => void {
      const isAsked = chatId !== undefined && isSameId(nextChatId, chatId);
      nextChatId = undefined;
      const keepsTabs = isAsked || (isCreating && wasInNewChat);
      const former = found?.chatId === chatId ? found : undefined;
      found = undefined;
      const isStored = !keepsTabs && !former && isCreatedChat(chatId);
      const stay: Visit = {
        chatId,
        isRestored: !isStored,
        wasClosed: former?.wasClosed ?? false,
        shownCardId: former?.shownCardId,
      };
      visit = stay;
      if (keepsTabs) planSaving(stay);
      else if (!former) store.getState().replacePanelTabs([]);
      const stopWatching = store.subscribe((now, before) => {
        if (before.isOpen && !now.isOpen) stay.wasClosed = true;
        planSaving(stay);
      });
      if (isStored) void restorePanelFromCache(stay, chatId);
      else scheduleAutoOpen();

      return () => {
        visit = undefined;
        wasInNewChat = !isCreatedChat(chatId);
        stopWatching();
        clearTimeout(stay.openTimer);
        if (stay.saveTimer) save(stay);
        const {wasClosed, shownCardId, isRestored} = stay;
        const {tabs, activeKey, isOpen} = store.getState();
        const isKept = isRestored && around.opensByItself && isCreatedChat(chatId);
        lastLeft = isKept ? {chatId, wasClosed, shownCardId, panel: {tabs, activeKey, isOpen}} : undefined;
      };
    },

    /** Hears the app's requests until the returned function is called. */
    listen(): () => void {
      const stops = [
        onCrossPlatformEvent('chat:chatCardSidebarOpen', openChatCardTab),
        onCrossPlatformEvent('chat:companyBasicDetailOpen', openCompanyDetailTab),
        onCrossPlatformEvent('chat:reportPreviewOpen', showReport),
      ];
      return () => stops.forEach(stop => stop());
    },

    followReports: followMessages,

    /** A question about what the panel shows may lead to another chat. The panel comes along. */
    comeAlongTo(chatId: ChatId): void {
      nextChatId = chatId;
    },

    setAiming(isAiming: boolean): void {
      if (visit) visit.isAiming = isAiming;
      scheduleAutoOpen();
    },

    toggleChatCardPanel(): void {
      const {isOpen, closePanel} = store.getState();
      if (isOpen) closePanel();
      else openList();
    },
  };
}
