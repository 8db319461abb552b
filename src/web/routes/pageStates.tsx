import {useEffect, useState} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useOwnHeader} from '@/ui/layout/ownHeader';
import {RetryNotice} from '@/ui/states/RetryNotice';
import {palette} from '@/ui/tokens';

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

export function PageLoadFailure({onRetry}: {onRetry: () => void}) {
  return <RetryNotice text="页面加载失败，请检查网络后重试" buttonText="重试" onRetry={onRetry} />;
}

export function NotFoundComponent() {
  return (
    <View style={styles.page}>
      <Text style={styles.text} role="heading">
        页面未找到
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: 20},
  text: {fontSize: 16, color: palette.text_1},
});
