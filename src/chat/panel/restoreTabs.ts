import type {SidebarTabSnapshot} from '@/state/chat/chatCardSidebarCache';
import {analysisTab, companyTab, listTab, reportTab, type PanelTab} from '@/state/chat/panel/panelTabs';

type Kind = PanelTab['kind'];
type TabOf<OneKind extends Kind> = Extract<PanelTab, {kind: OneKind}>;

/** Each kind of tab from what is stored of it; nothing where another kind was stored, or too little. */
const RESTORERS: {[OneKind in Kind]: (stored: SidebarTabSnapshot) => TabOf<OneKind> | undefined} = {
  list: ({chatCardId, label}) => (chatCardId === undefined ? undefined : listTab(chatCardId, label)),
  company({companyBasicId: id, linkedChatId, fileId, label}) {
    if (id === undefined || fileId !== undefined) return undefined;
    return linkedChatId ? {...analysisTab({id}, linkedChatId), label} : companyTab({id}, label);
  },
  report({key, label, companyBasicId, reportKey, messageId, filesBefore}) {
    // A company's report keeps the key that it was stored under.
    if (companyBasicId !== undefined) {
      return reportKey ? {...reportTab(key, label, {reportKey}), key} : undefined;
    }
    return messageId || reportKey ? reportTab(key, label, {reportKey, messageId, filesBefore}) : undefined;
  },
};

function tabOf(snapshot: SidebarTabSnapshot): PanelTab | undefined {
  for (const restore of Object.values(RESTORERS)) {
    const tab = restore(snapshot);
    if (tab) return tab;
  }
  return undefined;
}

/** The tabs that stored ones stand for. A report that was stored under its message and under its file is one. */
export function restoreTabs(snapshots: unknown): PanelTab[] {
  const tabs = new Map<string, PanelTab>();
  for (const snapshot of Array.isArray(snapshots) ? (snapshots as (SidebarTabSnapshot | null)[]) : []) {
    const tab = typeof snapshot?.label === 'string' ? tabOf(snapshot) : undefined;
    if (!tab || tabs.has(tab.key)) continue;
    tabs.set(tab.key, {...tab, activeTextColor: snapshot?.activeTextColor ?? tab.activeTextColor});
  }
  return [...tabs.values()];
}
