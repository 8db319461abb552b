import {useEffect, useRef, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {LoadPhase} from '@/core/loadPhase';
import {useThemeContext} from '../ColorThemeProvider';
import {ms} from '../tokens';
import {EmptyNote} from './EmptyNote';
import {RetryButton} from './RetryButton';
import {StatusLine} from './StatusLine';
import {useRetryOnReconnect} from './useRetryOnReconnect';

export interface EmptyStateProps {
  phase: LoadPhase;
  /** Says that there is nothing. Shows only once that is known. */
  text: string;
  /** Reads again. While its promise lasts, the spinner shows. */
  onRetry: () => unknown;
}

/** Stands where rows or a record would be: it waits, or failed, or there is nothing. */
export function EmptyState({phase, text, onRetry}: EmptyStateProps) {
  const {Colors} = useThemeContext();
  const [isRetrying, setIsRetrying] = useState(false);
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);

  async function retry() {
    setIsRetrying(true);
    try {
      await onRetry();
    } catch {
      // The store has set the phase to 'failed', which shows below.
    } finally {
      if (isMounted.current) setIsRetrying(false);
    }
  }

  useRetryOnReconnect(phase === 'failed' && !isRetrying, retry);

  if (phase === 'read') return <EmptyNote text={text} />;
  if (phase === 'unread' || isRetrying)
    return <StatusLine isBusy isStacked text="加载中..." style={styles.space} />;
  return (
    <View role="alert" style={styles.space}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>加载失败</Text>
      <RetryButton onPress={() => void retry()} />
    </View>
  );
}

const styles = StyleSheet.create({
  space: {flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: ms(12), padding: ms(24)},
  text: {fontSize: ms(14), lineHeight: ms(22), textAlign: 'center'},
});
