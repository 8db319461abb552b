import {useEffect, useRef, useState, type ComponentRef, type PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {useStore} from 'zustand';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {SidePanel} from '@/ui/layout/SidePanel';
import {PanelTabs, type PanelTabsProps} from './PanelTabs';

const CLOSE_MS = 220;

/** How wide the panel may be on a page of this width, and is at first. */
function panelWidths(pageWidth: number) {
  const minWidth = Math.min(320, Math.max(260, Math.floor(pageWidth * 0.25)));
  return {
    minWidth,
    maxWidth: Math.max(minWidth, Math.floor(pageWidth * 0.85)),
    firstWidth: Math.max(320, Math.floor(pageWidth * 0.5)),
  };
}

/** The frame of a list of companies in a wide window: no header, and a panel for what is opened from the list. */
export function WideListFrame({children, ...panel}: PropsWithChildren<PanelTabsProps>) {
  const {Colors} = useThemeContext();
  const [width, setWidth] = useState(0);
  const isOpen = useStore(panel.store, state => state.isOpen);
  const replacePanelTabs = useStore(panel.store, state => state.replacePanelTabs);
  const activeKey = useStore(panel.store, state => state.activeKey);

  // The keyboard follows a company into the panel, which otherwise lies behind every row of the list.
  const content = useRef<ComponentRef<typeof View>>(null);
  const isFocusInList = useRef(false);
  useEffect(() => {
    if (isOpen && isFocusInList.current) content.current?.focus();
  }, [activeKey, isOpen]);

  return (
    <View
      style={[styles.page, {backgroundColor: Colors.BG_2}]}
      onLayout={event => setWidth(event.nativeEvent.layout.width)}
    >
      <View style={styles.room}>
        <View
          style={styles.list}
          onFocus={() => (isFocusInList.current = true)}
          onBlur={() => (isFocusInList.current = false)}
        >
          {children}
        </View>
      </View>
      <SidePanel
        visible={isOpen}
        label="潜客详情"
        {...panelWidths(width)}
        closeMs={CLOSE_MS}
        onHidden={() => replacePanelTabs([])}
      >
        <View ref={content} tabIndex={-1} style={styles.content}>
          <PanelTabs {...panel} />
        </View>
      </SidePanel>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, flexDirection: 'row'},
  content: {flex: 1},
  room: {flex: 1, overflow: 'hidden'},
  // No card can be read in less: from there on the panel slides over the list.
  list: {flex: 1, minWidth: 340},
});
