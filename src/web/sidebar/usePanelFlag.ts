import {useCallback, useEffect, useRef} from 'react';
import {useCrossPlatformEvent} from '@/core/eventBus';
import {useStorageState} from '@/core/storage/hooks';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useChatContext} from '@/state/chat/ChatProvider';
import {areaOfPath} from '../useActiveArea';

/** Whether the list panel is wanted, and the way to turn that round. The choice outlives the window. */
export function usePanelFlag(): [isWanted: boolean, toggle: () => void] {
  const [stored, store] = useStorageState<boolean>('SHOW_SIDEBAR', {defaultValue: true});
  const isWanted = stored ?? true;
  // A write that fails is logged where it fails, and leaves the panel as it was.
  const setWanted = useCallback((wanted: boolean) => void store(wanted).catch(() => undefined), [store]);

  // These two pages show nothing until something is picked from their list.
  const area = useSimpleNavigation(router => areaOfPath(router.currentRoutePath));
  useEffect(() => {
    if (area === 'ali' || area === 'file') setWanted(true);
  }, [area, setWanted]);

  // A side panel of the chat needs the room.
  useCrossPlatformEvent('chat:chatCardSidebarOpen', () => setWanted(false), [setWanted]);
  useCrossPlatformEvent('chat:companyBasicDetailOpen', () => setWanted(false), [setWanted]);
  const isReportOpen = useChatContext(chat => chat.reportPreviewVisable);
  const wasReportOpen = useRef(isReportOpen);
  useEffect(() => {
    if (isReportOpen && !wasReportOpen.current) setWanted(false);
    wasReportOpen.current = isReportOpen;
  }, [isReportOpen, setWanted]);

  return [isWanted, () => setWanted(!isWanted)];
}
