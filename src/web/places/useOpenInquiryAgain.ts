import {useEffect, useMemo, useRef} from 'react';
import type {OpenThing} from '@/navigation/place/places';
import {useOpenThing} from '@/navigation/place/useOpenThing';
import {findListed} from '@/state/workspace/inquiries/findListed';
import {INQUIRY_DETAIL_VIEW, LIST_VIEW} from '@/state/workspace/mobileViews';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';
import type {MobileNavState} from '@/state/workspace/types';
import {useIsPageCompact} from '@/ui/layers/coveredPage';

interface OpenInquiry extends OpenThing {
  aliInquirerId?: string;
  view?: MobileNavState['currentView'];
}

/** The inquiry page's place: the conversation that is open. */
export function useOpenInquiryAgain(): boolean {
  const store = useWorkspaceStore();
  const isCompact = useIsPageCompact();
  const currentView = useNavigationContext(workspace => workspace.mobileNavState.currentView);
  const aliInquirerId = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id);
  const stopWaiting = useRef<() => void>(undefined);
  useEffect(() => () => stopWaiting.current?.(), []);

  const open = useMemo<OpenInquiry>(() => {
    if (isCompact && (currentView === 'list' || !aliInquirerId)) return {key: 'list', isFirst: true};
    const view = isCompact ? currentView : undefined;
    return {key: [aliInquirerId, view].filter(Boolean).join(' '), aliInquirerId, view};
  }, [aliInquirerId, currentView, isCompact]);

  function show({aliInquirerId: id, view}: OpenInquiry) {
    stopWaiting.current?.();
    if (isCompact)
      store.setState({mobileNavState: view ? {...INQUIRY_DETAIL_VIEW, currentView: view} : LIST_VIEW});
    // In a narrow window the list lies over whoever is open.
    if (id === aliInquirerId || (isCompact && !id)) return;
    store.getState().closeAliInquirer();
    if (!id) return;
    const openRow = () => {
      const row = findListed(store.getState().aliInquirers, id);
      if (row) store.getState().onAliInquirerSelect(row);
      return row !== undefined;
    };
    if (openRow()) return;
    // After a reload the inbox is still on its way. Who opens another conversation meanwhile stays there.
    let isAwaited = true;
    let isSeeking = false;
    /** The inbox lists only its top by itself. */
    const seek = async () => {
      const {aliInquirers, aliInquirersEnd, seekAliInquirer} = store.getState();
      if (isSeeking || aliInquirers.length === 0 || aliInquirersEnd === 'reached') return;
      isSeeking = true;
      await seekAliInquirer(id, () => isAwaited);
      isSeeking = false;
    };
    const unsubscribe = store.subscribe(({aliInquirers, selectedAliInquirer}, before) => {
      if (selectedAliInquirer) stop();
      else if (aliInquirers === before.aliInquirers) return;
      else if (openRow()) stop();
      else void seek();
    });
    const stop = () => {
      isAwaited = false;
      unsubscribe();
    };
    stopWaiting.current = stop;
    void seek();
  }

  return useOpenThing('inquiry', open, {show});
}
