import type {ChatMessage, Conversation, Interrupt, Quote, ResumeValue} from '../data/records.ts';
import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {readServerTime} from '../data/time.ts';
import type {Step} from './script.ts';

/** How long a `settle` step lasts: the client gathers answer text for 80 ms before it writes it. */
export const SETTLE_MS = 160;

/** One question and its answer, as the built-in answers see it. */
export interface Turn {
  state: State;
  user: User;
  chat: Conversation;
  question: string;
  quotes: Quote[];
  answer: ChatMessage;
  mayUseTradeData: boolean;
  maySearchProspects: boolean;
  /** How long the answer has waited for the user. */
  idleMs: number;
  /** The present moment; in a conversation of the past, the moment it has reached. */
  now(): number;
}

/** An answer in steps; a question back (`ask`) gives what the user chose. */
export type AnswerSteps = Generator<Step, void, ResumeValue>;

/** A part of an answer that gives something to the rest. */
export type Part<Result = void> = Generator<Step, Result, ResumeValue>;

/** Without it an answer that has stopped thinking reads 0 seconds. */
export function* tellTimeWorked({answer, now, idleMs}: Turn): Part {
  const workedMs = now() - readServerTime(answer.created_at) - idleMs;
  const v = {id: answer.id, thinking_seconds: Math.max(1, Math.round(workedMs / 1000))};
  yield {event: {type: 'response_message', v}};
}

/** Puts a question back to the user; the time until he replies is not the assistant's. */
export function* ask(turn: Turn, interrupt: Interrupt): Part<ResumeValue> {
  yield* tellTimeWorked(turn);
  const asked = turn.now();
  const reply = yield {ask: interrupt};
  turn.idleMs += turn.now() - asked;
  return reply;
}
