import {useEffect, useState, type PropsWithChildren} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';

import {palette} from '@/ui/tokens';

const HOLD_MS = 200;

/** Holds the navigation tree back for a moment, so that the stores around it have begun to load. */
export function NavigationWrapper({children}: PropsWithChildren) {
  const [isReady, setIsReady] = useState(false);

  useEffect(() => {
    const timer = setTimeout(() => {
      console.log('NavigationWrapper: NavigationProvider initialized');
      setIsReady(true);
    }, HOLD_MS);
    return () => clearTimeout(timer);
  }, []);

  if (isReady) return children;
  console.log('NavigationWrapper: NavigationProvider not ready');
  return (
    <View style={styles.wait}>
      <ActivityIndicator size="large" color={palette.brand_1} />
    </View>
  );
}

const styles = StyleSheet.create({
  wait: {flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: palette.bg_modal},
});
