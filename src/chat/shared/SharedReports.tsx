import {useEffect, useEffectEvent} from 'react';
import {StyleSheet, View} from 'react-native';
import {useStore} from 'zustand';
import {emitCrossPlatformEvent, type AppEvents} from '@/core/eventBus';
import {useOwnBackStep} from '@/device/input/systemBack';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {SidePanel} from '@/ui/layout/SidePanel';
import {useResponsive} from '@/ui/responsive';
import {useIsCompact} from '@/ui/useIsCompact';
import ChatTabs from '../panel/ChatTabs';
import {panelRoom} from '../panel/panelRoom';
import {useChatPanel} from '../panel/useChatPanel';
import {ReportSheet} from '../window/ReportSheet';

interface SharedReportsProps {
  source: MessageSource;
  /** The request that this was loaded for. */
  first: AppEvents['chat:reportPreviewOpen'];
}

/** Where a visitor reads the reports of a shared chat: over it on a phone, else beside it. */
export function SharedReports({source, first}: SharedReportsProps) {
  const isCompact = useIsCompact();
  // The press that had this script loaded came before anybody here could hear it, so it is told once more.
  const askAgain = useEffectEvent(() => emitCrossPlatformEvent('chat:reportPreviewOpen', first));
  useEffect(() => askAgain(), []);
  return isCompact ? (
    <ReportSheet chatId={undefined} source={source} mode="sharing" mobileNavigation={null} />
  ) : (
    <ReportPanel source={source} />
  );
}

function ReportPanel({source}: {source: MessageSource}) {
  const {width} = useResponsive();
  const {store} = useChatPanel({chatId: undefined, source, opensByItself: false});
  const isOpen = useStore(store, panel => panel.isOpen);
  const hasTabs = useStore(store, panel => panel.tabs.length > 0);
  const {coversChat, ...widths} = panelRoom(width, width);
  useOwnBackStep(store.getState().closePanel, isOpen && coversChat);
  return (
    <View style={[styles.panel, coversChat && styles.overChat]}>
      <SidePanel visible={isOpen} label="侧边面板" closeMs={hasTabs ? undefined : 0} {...widths}>
        <ScreenBoundary>
          <ChatTabs store={store} chatId={undefined} source={source} mode="sharing" isSending={false} />
        </ScreenBoundary>
      </SidePanel>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {flexDirection: 'row'},
  overChat: {position: 'absolute', top: 0, right: 0, bottom: 0, boxShadow: '0 0 24px rgba(15, 17, 21, 0.12)'},
});
