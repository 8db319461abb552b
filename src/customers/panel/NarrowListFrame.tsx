import {useEffect, type PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {useStore} from 'zustand';
import {ScreenLayer} from '@/ui/layout/ScreenLayer';
import {PanelTabs, type PanelTabsProps} from './PanelTabs';

/** A list of companies in a narrow window. What was open beside it, while there was room, lies over it here. */
export function NarrowListFrame({children, ...panel}: PropsWithChildren<PanelTabsProps>) {
  const {store} = panel;
  const isOpen = useStore(store, state => state.isOpen);
  useEffect(() => {
    if (!isOpen) return undefined;
    return () => {
      if (!store.getState().isOpen) store.getState().replacePanelTabs([]);
    };
  }, [isOpen, store]);

  return (
    <View style={styles.page}>
      <ScreenLayer isCovered={isOpen}>{children}</ScreenLayer>
      {isOpen && (
        <ScreenLayer>
          <PanelTabs {...panel} />
        </ScreenLayer>
      )}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1}});
