import {memo, type ReactNode} from 'react';
import {Image, StyleSheet} from 'react-native';
import {useStore} from 'zustand';
import {getLocalImageSource} from '@/core/images';
import {ReportPreviewSidebar} from '@/reports/ReportPreviewSidebar';
import type {ChatId} from '@/state/chat/types';
import type {ChatComposerRequest} from '@/state/customers/types';
import type {PanelStore} from '@/state/chat/panel/panelStore';
import type {PanelTab, ReportTab} from '@/state/chat/panel/panelTabs';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {CustomerTagTabs} from '@/ui/controls/CustomerTagTabs';
import {Building04} from '@/ui/icons';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {CompanyTabContent} from './CompanyTabContent';
import {ListTabContent} from './ListTabContent';

export interface PanelTabsProps {
  store: PanelStore;
  /** The chat beside the panel: companies show what it found out, and questions go there. */
  chatId?: ChatId;
  isSending?: boolean;
  onOpenChatComposer: (request: ChatComposerRequest) => void;
  /** For a host whose reports may belong to messages. */
  renderReport?: (tab: ReportTab, onClose: () => void) => ReactNode;
}

const storedReport = ({reportKey}: ReportTab, onClose: () => void) => (
  <ReportPreviewSidebar explicitReportKey={reportKey} onClose={onClose} />
);

/** What a side panel holds: prospect lists, companies and reports under a strip of tabs. */
export const PanelTabs = memo(function PanelTabs({
  store,
  chatId,
  isSending,
  onOpenChatComposer,
  renderReport = storedReport,
}: PanelTabsProps) {
  const {Colors} = useThemeContext();
  const {tabs, activeKey, openTab, selectPanelTab, replacePanelTabs, closePanel} = useStore(store);
  const host = {chatId, onOpenTab: openTab, onOpenChatComposer};
  const removeReportTab = (tabKey: string) => replacePanelTabs(tabs.filter(({key}) => key !== tabKey));

  function draw(tab: PanelTab): {icon?: ReactNode; content: ReactNode} {
    switch (tab.kind) {
      case 'list':
        return {
          icon: <Building04 size={20} color={Colors.TEXT_1} />,
          content: (
            <ListTabContent
              chatCardId={tab.chatCardId}
              listName={tab.label}
              isSending={isSending}
              {...host}
            />
          ),
        };
      case 'company':
        return {
          content: <CompanyTabContent companyId={tab.companyId} linkedChatId={tab.linkedChatId} {...host} />,
        };
      case 'report':
        return {
          icon: <Image source={getLocalImageSource('customer/doc_type_3x.png')} style={styles.document} />,
          content: renderReport(tab, () => removeReportTab(tab.key)),
        };
    }
  }

  return (
    <CustomerTagTabs
      tabs={tabs.map(tab => {
        const {icon, content} = draw(tab);
        return {...tab, data: tab, icon, content: <ScreenBoundary>{content}</ScreenBoundary>};
      })}
      activeKey={activeKey}
      onActiveKeyChange={selectPanelTab}
      onTabsChange={left => replacePanelTabs(left.map(({data}) => data))}
      onClose={closePanel}
    />
  );
});

const styles = StyleSheet.create({
  document: {width: 20, height: 20},
});
