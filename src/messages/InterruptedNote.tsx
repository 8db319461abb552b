import {StyleSheet} from 'react-native';
import type {ChatId} from '@/state/chat/types';
import {useStreamState} from '@/state/chat/useStreamState';
import {StatusLine} from '@/ui/states/StatusLine';

/** Below what is being written: for the time in which the line is cut, and the rest still has to be fetched. */
export function InterruptedNote({chatId}: {chatId: ChatId}) {
  const isInterrupted = useStreamState(chatId, state => state.isInterrupted);
  return isInterrupted && <StatusLine isBusy text="连接中断，正在恢复回答..." style={styles.note} />;
}

const styles = StyleSheet.create({note: {alignSelf: 'flex-start'}});
