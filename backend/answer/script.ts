import type {ChatMessage, Interrupt, ResumeValue} from '../data/records.ts';

/** An event's data as it goes over the wire; `mid` and `cid` are filled in when left out. */
export type AnswerEvent = {type?: string; [member: string]: unknown};

export type ScriptStep =
  /** One event. */
  | {event: AnswerEvent}
  /** Wait, whatever the pace. */
  | {pause: number}
  /** Wait for a signal of the test. */
  | {until: Promise<unknown>}
  /**
   * Close the connection; the answer runs on and a resume gets what was missed. With `inside`, that
   * event is the next one and only its first `characters` (default: half) go out before the cut.
   */
  | {breakConnection: true; inside?: AnswerEvent; characters?: number}
  /** Characters as they stand, outside the record of events: comments, malformed data. */
  | {raw: string};

interface ScriptTurn {
  chatId: number;
  /** The user's message; undefined when an interrupt was answered. */
  question: ChatMessage | undefined;
  answer: ChatMessage;
  resumeValue: ResumeValue | null;
}

export interface AnswerScript {
  steps: ScriptStep[] | ((turn: ScriptTurn) => ScriptStep[]);
  /**
   * Send only the steps. Otherwise `query_message` and `response_message` go before them, `done` and
   * `close` after them.
   */
  bare?: boolean;
}

/** What the built-in answers are made of. A question back gives its answer as the value of `yield`. */
export type Step =
  | {event: AnswerEvent}
  | {pause: number}
  /** Long enough for the client to have written the text before a card is placed in it. */
  | {settle: true}
  | {ask: Interrupt};
