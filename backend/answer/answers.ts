import type {ChatMessage, Conversation, MessageFile, Quote, ResumeValue} from '../data/records.ts';
import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {findOpenInterrupt, noteLatestMessage, renameChat} from '../rules/chatRecords.ts';
import {spendablePoints} from '../rules/points.ts';
import {refuse, Refusal} from '../web/refusal.ts';
import {applyEvent} from './applyEvent.ts';
import {chooseAnswer} from './chooseAnswer.ts';
import {EventLog, type Connection} from './eventLog.ts';
import {takeUp} from './scenarios/talk.ts';
import type {AnswerEvent, AnswerScript, ScriptStep} from './script.ts';
import {SETTLE_MS, type AnswerSteps, type Turn} from './turn.ts';

export interface Question {
  message: string;
  files: MessageFile[];
  quotes: Quote[];
  resume_value: ResumeValue | null;
  message_id: number | null;
  is_tendata_enabled: boolean;
  is_hunter_enabled: boolean;
}

interface Running {
  answer: ChatMessage;
  stop: AbortController;
  over: Promise<void>;
}

const NO_MESSAGE_ID = new Set(['query_message', 'response_message', 'title', 'credit']);
const WITH_CHAT_ID = new Set(['chat_card', 'chat_card_update', 'company_basic', 'tendata']);

/** Writes the assistant's answers and streams them to whoever listens. */
export class Answers {
  pace: number;
  #state: State;
  #logs = new Map<number, EventLog>();
  #running = new Map<number, Running>();
  /** Answers that wait for the user's reply to a question back, by message id. */
  #waiting = new Map<number, AnswerSteps>();
  #scripts: {chatId: number | 'any'; script: AnswerScript}[] = [];

  constructor(state: State, pace: number) {
    this.#state = state;
    this.pace = pace;
  }

  script(chatId: number | 'any', script: AnswerScript): void {
    this.#scripts.push({chatId, script});
  }

  clearScripts(): void {
    this.#scripts = [];
  }

  /** Keeps an answer that stands at a question back, until the user replies. */
  waitForReply(answerId: number, steps: AnswerSteps): void {
    this.#waiting.set(answerId, steps);
  }

  close(): void {
    for (const {stop} of this.#running.values()) stop.abort();
    for (const log of this.#logs.values()) log.cutConnections();
  }

  /** Starts an answer, or goes on with one that waited for a reply, and streams it. */
  async start(user: User, chat: Conversation, question: Question, connection: Connection): Promise<void> {
    const script = this.#takeScript(chat.id);
    if (!script && spendablePoints(this.#state, user) <= 0) {
      throw new Refusal(402, {code: 40001, error: '小鱼干余额不足，请充值后重试'});
    }
    const answered = question.resume_value && this.#noteReply(chat, question);
    await this.#stopAndWait(chat.id);

    const log = this.#log(chat.id);
    log.endConnections();
    log.follow(connection);
    const asked = answered ? undefined : this.#storeQuestion(chat, question);
    const answer =
      answered ?? this.#state.messages.insert({chat_id: chat.id, type: 'SYSTEM', thinking: true});
    answer.thinking = true;

    const stop = new AbortController();
    const run = script
      ? this.#runScript(chat, asked, answer, question.resume_value, script, stop.signal)
      : this.#runBuiltIn(user, chat, question, asked, answer, stop.signal);
    const over = run.finally(() => {
      if (this.#running.get(chat.id)?.stop === stop) this.#running.delete(chat.id);
    });
    this.#running.set(chat.id, {answer, stop, over});
  }

  /** Gives a returning client what it missed, then what is still to come. */
  resume(chat: Conversation, lastEventId: string, connection: Connection): void {
    const log = this.#log(chat.id);
    const running = this.#running.get(chat.id);
    const missed = lastEventId ? log.eventsAfter(Number(lastEventId)) : undefined;
    if (running) {
      connection.write(missed ?? log.describe({type: 'response_message', v: running.answer}));
      log.follow(connection);
    } else {
      connection.write(missed || log.describe({close: true}));
      connection.end();
    }
  }

  leave(chatId: number, connection: Connection): void {
    this.#logs.get(chatId)?.leave(connection);
  }

  async stop(chatId: number): Promise<boolean> {
    const running = this.#running.has(chatId);
    await this.#stopAndWait(chatId);
    return running;
  }

  async #stopAndWait(chatId: number): Promise<void> {
    const running = this.#running.get(chatId);
    running?.stop.abort();
    await running?.over;
  }

  #log(chatId: number): EventLog {
    let log = this.#logs.get(chatId);
    if (!log) this.#logs.set(chatId, (log = new EventLog()));
    return log;
  }

  #takeScript(chatId: number): AnswerScript | undefined {
    const at = this.#scripts.findIndex(entry => entry.chatId === chatId || entry.chatId === 'any');
    return at < 0 ? undefined : this.#scripts.splice(at, 1)[0]?.script;
  }

  #noteReply(chat: Conversation, {resume_value, message_id}: Question): ChatMessage {
    const message = this.#state.messages.get(message_id ?? -1);
    const open = message && findOpenInterrupt(message);
    if (!message || message.chat_id !== chat.id || !open || !resume_value) {
      return refuse(409, '该问题已回答或已失效');
    }
    open.resume_value = resume_value;
    return message;
  }

  #storeQuestion(chat: Conversation, {message, files, quotes}: Question): ChatMessage {
    const asked = this.#state.messages.insert({chat_id: chat.id, type: 'USER', message, files, quotes});
    noteLatestMessage(chat, asked);
    return asked;
  }

  async #runBuiltIn(
    user: User,
    chat: Conversation,
    question: Question,
    asked: ChatMessage | undefined,
    answer: ChatMessage,
    stop: AbortSignal,
  ): Promise<void> {
    const turn: Turn = {
      state: this.#state,
      user,
      chat,
      question: question.message,
      quotes: question.quotes,
      answer,
      mayUseTradeData: question.is_tendata_enabled,
      maySearchProspects: question.is_hunter_enabled,
      idleMs: 0,
      now: Date.now,
    };
    if (asked) this.#open(chat, asked, answer);
    const waiting = this.#waiting.get(answer.id);
    this.#waiting.delete(answer.id);
    const steps = asked ? chooseAnswer(turn) : (waiting ?? takeUp(turn));
    try {
      // The value of the first call counts only for an answer that stands at a question back.
      let next = waiting && question.resume_value ? steps.next(question.resume_value) : steps.next();
      while (!next.done && !stop.aborted) {
        const step = next.value;
        if ('event' in step) this.#send(chat, answer, step.event);
        else if ('pause' in step) await sleep(step.pause * this.pace, stop);
        else if ('settle' in step) await sleep(SETTLE_MS, stop);
        else {
          this.#send(chat, answer, {type: 'interrupt', v: step.ask});
          this.waitForReply(answer.id, steps);
          break;
        }
        next = steps.next();
      }
    } catch (error) {
      console.error('[backend] answer failed for chat', chat.id, error);
      this.#send(chat, answer, {type: 'e', v: '回答生成失败，请稍后重试'});
    }
    if (stop.aborted) this.#send(chat, answer, {type: 'stopped'});
    this.#finish(chat, answer);
  }

  async #runScript(
    chat: Conversation,
    question: ChatMessage | undefined,
    answer: ChatMessage,
    resumeValue: ResumeValue | null,
    {steps, bare}: AnswerScript,
    stop: AbortSignal,
  ): Promise<void> {
    if (question && !bare) this.#open(chat, question, answer);
    const turn = {chatId: chat.id, question, answer, resumeValue};
    for (const step of typeof steps === 'function' ? steps(turn) : steps) {
      await this.#playScriptStep(chat, answer, step, stop);
      if (stop.aborted) {
        this.#send(chat, answer, {type: 'stopped'});
        return this.#finish(chat, answer);
      }
    }
    if (bare) this.#log(chat.id).endConnections();
    else this.#finish(chat, answer);
  }

  async #playScriptStep(chat: Conversation, answer: ChatMessage, step: ScriptStep, stop: AbortSignal) {
    const log = this.#log(chat.id);
    if ('event' in step) this.#send(chat, answer, step.event);
    else if ('pause' in step) await sleep(step.pause, stop);
    else if ('until' in step) await Promise.race([step.until, aborted(stop)]);
    else if ('raw' in step) log.writeRaw(step.raw);
    else if (step.inside) {
      const event = complete(chat, answer, step.inside);
      applyEvent(answer, event);
      log.cutConnections(event, step.characters);
    } else log.cutConnections();
  }

  #open(chat: Conversation, question: ChatMessage, answer: ChatMessage): void {
    this.#send(chat, answer, {type: 'query_message', v: question});
    this.#send(chat, answer, {type: 'response_message', v: {...answer}});
  }

  #send(chat: Conversation, answer: ChatMessage, event: AnswerEvent): void {
    const whole = complete(chat, answer, event);
    applyEvent(answer, whole);
    if (whole.type === 'title') renameChat(this.#state, chat, String(whole.v));
    this.#log(chat.id).publish(whole);
  }

  #finish(chat: Conversation, answer: ChatMessage): void {
    noteLatestMessage(chat, answer);
    this.#running.delete(chat.id);
    this.#send(chat, answer, {done: true});
    this.#send(chat, answer, {close: true});
    this.#log(chat.id).endConnections();
  }
}

function complete(chat: Conversation, answer: ChatMessage, event: AnswerEvent): AnswerEvent {
  const {type, ...members} = event;
  if (!type) return event;
  return {
    type,
    ...(!NO_MESSAGE_ID.has(type) && {mid: answer.id}),
    ...(WITH_CHAT_ID.has(type) && {cid: chat.id}),
    ...(type === 'title' && {c_id: chat.id}),
    ...members,
  };
}

function aborted(signal: AbortSignal): Promise<void> {
  return new Promise(resolve => {
    if (signal.aborted) resolve();
    else signal.addEventListener('abort', () => resolve(), {once: true});
  });
}

async function sleep(ms: number, stop: AbortSignal): Promise<void> {
  if (ms <= 0 || stop.aborted) return;
  let wake = () => {};
  const timer = setTimeout(() => wake(), ms);
  await new Promise<void>(resolve => {
    wake = resolve;
    stop.addEventListener('abort', wake, {once: true});
  });
  clearTimeout(timer);
  stop.removeEventListener('abort', wake);
}
