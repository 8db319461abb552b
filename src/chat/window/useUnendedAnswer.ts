import {useCallback, useState} from 'react';
import {AppState} from 'react-native';
import {keepIfSame} from '@/core/sameValue';
import {serverNow} from '@/core/serverClock';
import {parseServerTime} from '@/core/time';
import type {UnendedAnswer} from '@/messages/Conversation';
import {useWhileInFront} from '@/navigation/useWhileInFront';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage} from '@/state/chat/types';

const READ_AGAIN_MS = 3000;
/** Between two pieces of an answer's text. */
const LONGEST_PAUSE_MS = 15_000;
const LONGEST_ANSWER_MS = 3_600_000;

/** When it was begun, or taken up again behind a question to its user. */
const begunAt = ({created_at, interrupts}: ChatMessage): number =>
  Math.max(
    ...[created_at, ...(interrupts ?? []).map(question => question?.resume_value?.resume_at)].map(
      time => (time && parseServerTime(time).getTime()) || 0,
    ),
  );

/** The newest answer, or the question before it, unless that is known to be over: only what has ended has a price. */
function findUnended(messages: readonly ChatMessage[]): ChatMessage | undefined {
  const newest = messages.findLast(({type}) => type !== 'NOTIFICATION');
  if (!newest || serverNow() - begunAt(newest) > LONGEST_ANSWER_MS) return undefined;
  const {type, thinking, total_points: price} = newest;
  return type === 'USER' || (type === 'SYSTEM' && (thinking || price === undefined)) ? newest : undefined;
}

/**
 * Reads the messages again and again until their newest answer has ended, or the result is called. `tell` hears which
 * one has not.
 */
function follow(source: MessageSource, tell: (unended: UnendedAnswer | undefined) => void): () => void {
  let seen: ChatMessage | undefined;
  let changedAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function look() {
    clearTimeout(timer);
    const answer = findUnended(source.get());
    if (answer !== seen) changedAt = Date.now();
    seen = answer;
    if (!answer) return tell(undefined);
    const silentMs = Date.now() - changedAt;
    tell({id: answer.id, isGrowing: silentMs < LONGEST_PAUSE_MS});
    // It may go on after any silence.
    timer = setTimeout(readOn, Math.max(READ_AGAIN_MS, silentMs / 4));
  }

  function readOn() {
    if (AppState.currentState !== 'background') source.readAgain?.();
    look();
  }

  const stop = source.subscribe(look);
  look();
  return () => {
    clearTimeout(timer);
    stop();
  };
}

const nothing = () => undefined;

/**
 * Which answer is not known to be over, where no stream brings the messages: somebody else asks, and the server's list
 * does not say that his answer has ended.
 */
export function useUnendedAnswer(source: MessageSource): UnendedAnswer | undefined {
  const [unended, setUnended] = useState(() => {
    const answer = findUnended(source.get());
    return answer && {id: answer.id, isGrowing: true};
  });
  const start = useCallback(
    () => (source.readAgain ? follow(source, now => setUnended(held => keepIfSame(now, held))) : nothing),
    [source],
  );
  useWhileInFront(start);
  return source.readAgain && unended;
}
