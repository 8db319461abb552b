import type {ChatMessage, Conversation, Interrupt, Quote, ResumeValue} from '../records.ts';
import type {State, User} from '../state.ts';
import type {Step} from './script.ts';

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
  /** The present moment; in a conversation of the past, the moment it has reached. */
  now(): number;
}

/** An answer in steps; a question back (`ask`) gives what the user chose. */
export type AnswerSteps = Generator<Step, void, ResumeValue>;

/** A part of an answer that gives something to the rest. */
export type Part<Result = void> = Generator<Step, Result, ResumeValue>;

export function* ask(interrupt: Interrupt): Part<ResumeValue> {
  return yield {ask: interrupt};
}
