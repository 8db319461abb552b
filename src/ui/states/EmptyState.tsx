import {StyleSheet, Text, View} from 'react-native';
import type {LoadPhase} from '@/core/loadPhase';
import {useThemeContext} from '../ColorThemeProvider';
import {ms} from '../tokens';
import {useOneAtATime} from '../useOneAtATime';
import {EmptyNote, type EmptyNoteProps} from './EmptyNote';
import {NoteButton} from './NoteButton';
import {StatusLine} from './StatusLine';
import {useSpinner} from './useIsLate';
import {useRetryByItself} from './useRetryByItself';

/** The note shows only once it is known that there is nothing. */
export interface EmptyStateProps extends EmptyNoteProps {
  phase: LoadPhase;
  /** Reads again. While its promise lasts, the spinner shows. */
  onRetry: () => unknown;
  /** The server has named a reason that lasts: only the user asks again. */
  isRefused?: boolean;
}

/** Stands where rows or a record would be: it waits, or failed, or there is nothing. */
export function EmptyState({phase, onRetry, isRefused, ...note}: EmptyStateProps) {
  const {Colors} = useThemeContext();
  const [isRetrying, run] = useOneAtATime();
  // A failure needs no word here: the phase says so.
  const retry = () => run(onRetry).catch(() => undefined);
  // Quietly: a spinner now and then would take the button from under a finger.
  useRetryByItself(phase === 'failed' && !isRetrying && !isRefused, onRetry);

  if (phase === 'read') return <EmptyNote {...note} />;
  if (phase === 'unread' || isRetrying) return <Waiting isAskedFor={isRetrying} />;
  return (
    <View role="alert" style={styles.space}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>加载失败</Text>
      <NoteButton text="重试" onPress={() => void retry()} />
    </View>
  );
}

/** Unseen at first: most lists come before anybody could read that they are loading. */
function Waiting({isAskedFor}: {isAskedFor: boolean}) {
  const hasSpinner = useSpinner(isAskedFor);
  return (
    <StatusLine isBusy isStacked text="加载中..." style={[styles.space, !hasSpinner && styles.unseen]} />
  );
}

const styles = StyleSheet.create({
  space: {flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: ms(12), padding: ms(24)},
  unseen: {opacity: 0},
  text: {fontSize: ms(14), lineHeight: ms(22), textAlign: 'center'},
});
