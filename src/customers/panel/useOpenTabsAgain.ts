import {useMemo, useState} from 'react';
import {useStore} from 'zustand';
import type {OpenThing} from '@/navigation/place/places';
import {useOpenThing} from '@/navigation/place/useOpenThing';
import {createPanelStore, type PanelState, type PanelStore} from '@/state/chat/panel/panelStore';

type OpenTabs = OpenThing & Pick<PanelState, 'isOpen' | 'tabs' | 'activeKey'>;

/** The panel beside a list. What is open there is a step of the browser's history, and there again when the list is. */
export function useOpenTabsAgain(name: string): PanelStore {
  const [own, setOwn] = useState(() => ({name, panel: createPanelStore()}));
  // What belongs to one list is no part of the next.
  if (own.name !== name) setOwn({name, panel: createPanelStore()});
  const {panel} = own;
  const {isOpen, tabs, activeKey} = useStore(panel);
  const open = useMemo<OpenTabs>(
    () => ({key: isOpen ? activeKey : '', isFirst: !isOpen, isOpen, tabs, activeKey}),
    [isOpen, tabs, activeKey],
  );
  useOpenThing(name, open, {
    isPagesOwn: true,
    // A panel that closes keeps its tabs, since they show while it slides out.
    show: ({key: _key, isFirst: _isFirst, ...shown}) =>
      panel.setState(shown.isOpen ? shown : {isOpen: false}),
    isInPlaceOf: before => isOpen && before.isOpen && !tabs.some(({key}) => key === before.activeKey),
  });
  return panel;
}
