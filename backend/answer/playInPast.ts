import type {ChatMessage, Conversation, Interrupt, MessageFile, Quote, ResumeValue} from '../data/records.ts';
import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {serverTime} from '../data/time.ts';
import {noteLatestMessage} from '../rules/chatRecords.ts';
import {applyEvent} from './applyEvent.ts';
import {chooseAnswer} from './chooseAnswer.ts';
import {SETTLE_MS, type AnswerSteps, type Turn} from './turn.ts';

const READING_MS = 20_000;

/** What the user said to a question back; nothing = it is still open. */
export type Reply = (interrupt: Interrupt) => Pick<ResumeValue, 'type' | 'value'> | undefined;

export const takeFirstOption: Reply = interrupt => ({
  type: 'selection',
  value: interrupt.options?.[0]?.value ?? '',
});

interface PastQuestion {
  question: string;
  /** Milliseconds since the epoch. */
  at: number;
  quotes?: Quote[];
  files?: MessageFile[];
  reply?: Reply;
}

/**
 * Lets a question be asked and answered at an earlier time, at once. Gives the answer, and its further
 * steps where it waits for a reply.
 */
export function playInPast(
  state: State,
  user: User,
  chat: Conversation,
  {question, at, quotes = [], files = [], reply = takeFirstOption}: PastQuestion,
): {answer: ChatMessage; waiting?: AnswerSteps} {
  let clock = at;
  const place = {chat_id: chat.id, created_at: serverTime(clock)};
  state.messages.insert({...place, message: question, quotes, files});
  const answer = state.messages.insert({...place, type: 'SYSTEM', thinking: true});
  const turn: Turn = {
    state,
    user,
    chat,
    question,
    quotes,
    answer,
    mayUseTradeData: true,
    maySearchProspects: true,
    idleMs: 0,
    now: () => clock,
  };
  const steps = chooseAnswer(turn);
  let waiting: AnswerSteps | undefined;
  for (let next = steps.next(); !next.done;) {
    const step = next.value;
    if ('ask' in step) {
      applyEvent(answer, {type: 'interrupt', v: step.ask});
      const said = reply(step.ask);
      if (!said) {
        waiting = steps;
        break;
      }
      clock += READING_MS;
      step.ask.resume_value = {
        ...said,
        approval_id: step.ask.approval_id ?? null,
        remember_today: false,
        resume_at: new Date(clock).toISOString(),
      };
      next = steps.next(step.ask.resume_value);
    } else {
      if ('event' in step) applyEvent(answer, step.event);
      else clock += 'pause' in step ? step.pause : SETTLE_MS;
      next = steps.next();
    }
  }
  answer.thinking = false;
  noteLatestMessage(chat, answer);
  // Whoever takes the answer up again does so in the present.
  turn.now = Date.now;
  return {answer, waiting};
}
