import type {SidebarTabSnapshot} from '@/state/chat/chatCardSidebarCache';
import {analysisTab, companyTab, listTab, reportTab, type PanelTab} from '@/state/panel/panelTabs';

function tabOf(snapshot: SidebarTabSnapshot): PanelTab | undefined {
  const {key, label, chatCardId, companyBasicId: id, linkedChatId, fileId, reportKey, messageId} = snapshot;
  if (chatCardId !== undefined) return listTab(chatCardId, label);
  if (id !== undefined && linkedChatId) return {...analysisTab({id}, linkedChatId), label};
  if (id !== undefined && fileId === undefined) return companyTab({id}, label);
  if (id !== undefined) return reportKey ? {...reportTab(key, label, {reportKey}), key} : undefined;
  return messageId || reportKey ? reportTab(key, label, {reportKey, messageId}) : undefined;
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
