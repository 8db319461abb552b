import {createStore, type StoreApi} from 'zustand/vanilla';
import type {PanelTab} from './panelTabs';

export interface PanelState {
  isOpen: boolean;
  /** In the order of the strip. */
  tabs: PanelTab[];
  /** Empty without tabs. */
  activeKey: string;
  /** Opens the panel with this tab in front. One of the same key keeps its place and name, and shows what this one does. */
  openTab(tab: PanelTab): void;
  selectPanelTab(key: string): void;
  /** Where the active tab goes, the first takes its place. The panel closes with its last tab. */
  replacePanelTabs(tabs: PanelTab[]): void;
  /** The tabs stay. */
  closePanel(): void;
}

export type PanelStore = StoreApi<PanelState>;

/** The tabs of one side panel. */
export const createPanelStore = (): PanelStore =>
  createStore<PanelState>(set => ({
    isOpen: false,
    tabs: [],
    activeKey: '',
    openTab: tab =>
      set(({tabs}) => ({
        isOpen: true,
        tabs: tabs.some(({key}) => key === tab.key)
          ? tabs.map(one => (one.key === tab.key ? {...tab, label: one.label} : one))
          : [...tabs, tab],
        activeKey: tab.key,
      })),
    selectPanelTab: activeKey => set({activeKey}),
    replacePanelTabs: tabs =>
      set(({isOpen, activeKey}) => ({
        tabs,
        isOpen: isOpen && tabs.length > 0,
        activeKey: (tabs.find(({key}) => key === activeKey) ?? tabs[0])?.key ?? '',
      })),
    closePanel: () => set({isOpen: false}),
  }));
