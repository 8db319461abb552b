import {useState, type PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {useStore} from 'zustand';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {SidePanel} from '@/ui/SidePanel';
import {PanelTabs, type PanelTabsProps} from './PanelTabs';

const CLOSE_MS = 220;

/** How wide the panel may be on a page of this width, and is at first. */
export function panelWidths(pageWidth: number) {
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
  const setTabs = useStore(panel.store, state => state.setTabs);
  return (
    <View
      style={[styles.page, {backgroundColor: Colors.BG_2}]}
      onLayout={event => setWidth(event.nativeEvent.layout.width)}
    >
      <View style={styles.room}>
        <View style={styles.list}>{children}</View>
      </View>
      <SidePanel
        visible={isOpen}
        label="潜客详情"
        {...panelWidths(width)}
        closeMs={CLOSE_MS}
        onHidden={() => setTabs([])}
      >
        <PanelTabs {...panel} />
      </SidePanel>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, flexDirection: 'row'},
  room: {flex: 1, overflow: 'hidden'},
  // No card can be read in less: from there on the panel slides over the list.
  list: {flex: 1, minWidth: 340},
});
