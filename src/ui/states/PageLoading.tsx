import {useEffect, useState} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {useOwnHeader} from '../layout/ownHeader';
import {palette} from '../tokens';

/** Most waits are over before this, and a spinner that only flashes makes them feel longer. */
const SPINNER_DELAY_MS = 200;

export function PageLoading() {
  // The page that is on its way most likely has one: the frame's own would only flash.
  useOwnHeader();
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), SPINNER_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View style={styles.page}>
      {isLate && <ActivityIndicator size="large" color={palette.brand_1} aria-label="加载中" />}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1, alignItems: 'center', justifyContent: 'center'}});
