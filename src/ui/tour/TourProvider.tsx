import {createContext, useState, type ComponentType, type PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import {TourOverlay} from './TourOverlay';
import {createTourStore, type TourState} from './tourStore';

const TourContext = createContext<StoreApi<TourState> | null>(null);

export const useTour = createAccessor(TourContext, 'useTour must be used within a TourProvider');

/** Hosts the guided tour: its steps are marked below it, its bubbles are drawn above everything below it. */
export function TourProvider({tooltip: Tooltip, children}: PropsWithChildren<{tooltip: ComponentType}>) {
  const [store] = useState(createTourStore);
  return (
    <TourContext.Provider value={store}>
      <View style={styles.host}>
        {children}
        <CurrentStep tooltip={Tooltip} />
      </View>
    </TourContext.Provider>
  );
}

function CurrentStep({tooltip: Tooltip}: {tooltip: ComponentType}) {
  const step = useTour(tour => tour.currentStep);
  const stop = useTour(tour => tour.stop);
  if (!step) return null;
  return (
    <TourOverlay measure={step.measure} onLeave={stop}>
      <Tooltip />
    </TourOverlay>
  );
}

const styles = StyleSheet.create({host: {flex: 1}});
