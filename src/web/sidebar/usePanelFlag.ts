import {useState} from 'react';
import {panelRoom} from '@/chat/panel/panelRoom';
import {useCrossPlatformEvent} from '@/core/eventBus';
import {useStorageState} from '@/core/storage/hooks';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useResponsive} from '@/ui/responsive';
import {areaOfPath} from '../useActiveArea';
import {minWidthOf} from './SidebarColumn';

/** Their pages show nothing until something is picked from the list. */
const AREAS_WITHOUT_A_PAGE: readonly (string | undefined)[] = ['ali', 'file', 'email'];

/**
 * Whether the list panel is shown, and the way to turn that round. Only the user's own choice outlives the window:
 * the panel also folds while a chat's side panel needs the room, and is there for a page that needs it.
 */
export function usePanelFlag(): [isShown: boolean, toggle: () => void] {
  const [stored, store] = useStorageState<boolean>('SHOW_SIDEBAR', {defaultValue: true});
  const area = useSimpleNavigation(router => areaOfPath(router.currentRoutePath));
  const [hasSidePanel, setHasSidePanel] = useState(false);
  useCrossPlatformEvent('chat:sidePanelMoved', ({isOpen}) => setHasSidePanel(isOpen));
  const lacksRoom = useResponsive(({width}) => panelRoom(width, width - minWidthOf('chat')).coversChat);

  const situation = `${area} ${hasSidePanel}`;
  // What the user chose here holds until something else is shown.
  const [chosen, setChosen] = useState<{situation: string; isShown: boolean}>();
  const isShown =
    chosen?.situation === situation
      ? chosen.isShown
      : AREAS_WITHOUT_A_PAGE.includes(area) || ((stored ?? true) && !(hasSidePanel && lacksRoom));

  function toggle() {
    setChosen({situation, isShown: !isShown});
    // A write that fails is logged where it fails.
    store(!isShown).catch(() => undefined);
  }
  return [isShown, toggle];
}
