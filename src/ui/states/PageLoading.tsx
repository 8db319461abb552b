import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {useOwnHeader} from '../layout/ownHeader';
import {palette} from '../tokens';
import {useSpinner} from './useIsLate';

export function PageLoading() {
  // Most pages bring a header of their own. The frame's would only flash before it.
  useOwnHeader();
  const hasSpinner = useSpinner();
  return (
    <View style={styles.page}>
      {hasSpinner && <ActivityIndicator size="large" color={palette.brand_1} aria-label="加载中" />}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1, alignItems: 'center', justifyContent: 'center'}});
