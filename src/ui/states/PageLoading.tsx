import {useEffect} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {useOwnHeader} from '../layout/ownHeader';
import {palette} from '../tokens';
import {isStartMarkShown} from './startMark';
import {useIsLate} from './useIsLate';

/** The spinners that show. A wait that takes over from another goes on with its spinner. */
let shown = 0;

export function PageLoading() {
  // Most pages bring a header of their own. The frame's would only flash before it.
  useOwnHeader();
  const isLate = useIsLate(() => shown > 0 || isStartMarkShown());
  useEffect(() => {
    if (!isLate) return;
    shown++;
    return () => void shown--;
  }, [isLate]);
  return (
    <View style={styles.page}>
      {isLate && <ActivityIndicator size="large" color={palette.brand_1} aria-label="加载中" />}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1, alignItems: 'center', justifyContent: 'center'}});
