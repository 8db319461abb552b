import {pause} from '@/core/pause';
import type {ChatStreamEvent} from '@/state/chat/streams/applyStreamEvent';
import type {ChatMessage} from '@/state/chat/types';
import {StreamBody} from './streamTestServer';
import {json} from './testServer';
import type {Chance} from './chance';

type LoggedEvent = {id: number; event: ChatStreamEvent};

type ServerChat = {
  messages: ChatMessage[];
  log: LoggedEvent[];
  lines: Set<Line>;
  /** The answer being written. Another one in its place, or none, ends it. */
  running?: ChatMessage;
};

const asText = ({id, event}: LoggedEvent) => `id: ${id}\ndata: ${JSON.stringify(event)}\n\n`;

/** One open stream. What is under way when the line is cut never arrives. */
class Line {
  readonly body = new StreamBody();
  private isOpen = true;
  private lastSent = Promise.resolve();

  constructor(private readonly chance: Chance) {}

  send(text: string): void {
    const bytes = new TextEncoder().encode(text);
    // Anywhere, also within a character.
    const cut = this.chance.between(0, bytes.length);
    const delay = this.chance.between(0, 60);
    this.after(delay, () => this.body.sendBytes(bytes.subarray(0, cut), bytes.subarray(cut)));
  }

  end(): void {
    this.after(0, () => this.body.end());
  }

  /** It stays open and brings nothing any more. */
  fallSilent(): void {
    this.isOpen = false;
  }

  cut(): void {
    this.isOpen = false;
    this.body.break();
  }

  private after(ms: number, change: () => void): void {
    this.lastSent = this.lastSent.then(() => pause(ms)).then(() => void (this.isOpen && change()));
  }
}

/**
 * Takes the place of the network: a backend that answers for real, behind a line that can be away. Requests and
 * answers take their time, and get lost with the line at any point of their way.
 */
export class UnreliableBackend {
  private readonly chats = new Map<string, ServerChat>();
  private readonly lines = new Set<Line>();
  private readonly underWay = new Map<ReturnType<typeof setTimeout>, () => void>();
  private lastMessageId = 0;
  private lastEventId = 0;
  private isOnline = true;

  constructor(private readonly chance: Chance) {
    globalThis.fetch = ((address: string, options: RequestInit = {}) => {
      const aborted = new Promise((_, reject) => {
        options.signal?.addEventListener('abort', () => reject(new TypeError('Aborted')));
      });
      return Promise.race([this.answer(new URL(address), options), aborted]);
    }) as typeof fetch;
  }

  messagesOf(chatId: number): ChatMessage[] {
    return this.chat(String(chatId)).messages;
  }

  /** Whether the answer has its end, and the device has all of it. */
  isWhole(chatId: number, {id, message}: ChatMessage): boolean {
    const {running, messages} = this.chat(String(chatId));
    return running?.id !== id && messages.some(stored => stored.id === id && stored.message === message);
  }

  toggleNetwork(isOnline = !this.isOnline): void {
    this.isOnline = isOnline;
    if (isOnline) return;
    this.lines.forEach(line => line.cut());
    this.lines.clear();
    this.underWay.forEach((lose, timer) => {
      clearTimeout(timer);
      lose();
    });
    this.underWay.clear();
  }

  /** Nobody learns that the present connections are dead: what is under way on them never arrives. */
  fallSilent(): void {
    this.lines.forEach(line => line.fallSilent());
    this.lines.clear();
    this.underWay.forEach((_, timer) => clearTimeout(timer));
    this.underWay.clear();
  }

  /** Another device of the same user asks, over a line of its own. */
  askElsewhere(chatId: number, message: string): void {
    void this.writeAnswer(this.chat(String(chatId)), new Line(this.chance), message);
  }

  private chat(id: string): ServerChat {
    const chat = this.chats.get(id) ?? {messages: [], log: [], lines: new Set()};
    this.chats.set(id, chat);
    return chat;
  }

  /** One way over the line. */
  private travel(): Promise<void> {
    return new Promise((resolve, reject) => {
      const lose = () => reject(new TypeError('Network request failed'));
      if (!this.isOnline) {
        lose();
        return;
      }
      const timer = setTimeout(
        () => {
          this.underWay.delete(timer);
          resolve();
        },
        this.chance.between(1, 200),
      );
      this.underWay.set(timer, lose);
    });
  }

  private async answer({pathname, searchParams}: URL, options: RequestInit): Promise<unknown> {
    await this.travel();
    const [, chatId = '', place] = /\/chats\/(\d+)\/(\w+)$/.exec(pathname) ?? [];
    const chat = this.chat(chatId);
    if (place === 'stop') this.stopAnswer(chat);
    if (place !== 'messages' || options.method !== 'POST') {
      const reply = json({data: place === 'messages' ? chat.messages : {stopped: true}});
      await this.travel();
      return reply;
    }

    const line = new Line(this.chance);
    options.signal?.addEventListener('abort', () => line.cut());
    this.lines.add(line);
    if (searchParams.get('check') === 'true') {
      this.resume(chat, line, searchParams.get('lastEventId'));
    } else {
      const {message} = JSON.parse(options.body as string) as {message: string};
      void this.writeAnswer(chat, line, message);
    }
    await this.travel();
    return {ok: true, status: 200, body: {getReader: () => line.body.reader}};
  }

  private resume(chat: ServerChat, line: Line, lastEventId: string | null): void {
    const missed = lastEventId && chat.log.filter(({id}) => id > Number(lastEventId));
    const summary: ChatStreamEvent = chat.running
      ? {type: 'response_message', v: chat.running}
      : {close: true};
    if (missed && (chat.running || missed.length > 0)) line.send(missed.map(asText).join(''));
    else line.send(asText({id: this.lastEventId, event: summary}));
    if (chat.running) chat.lines.add(line);
    else line.end();
  }

  private publish(chat: ServerChat, event: ChatStreamEvent): void {
    const logged = {id: ++this.lastEventId, event: structuredClone(event)};
    chat.log.push(logged);
    chat.lines.forEach(line => line.send(asText(logged)));
  }

  private finish(chat: ServerChat, answer: ChatMessage): void {
    answer.thinking = false;
    chat.running = undefined;
    this.publish(chat, {done: true});
    this.publish(chat, {close: true});
    chat.lines.forEach(line => line.end());
    chat.lines.clear();
  }

  private stopAnswer(chat: ServerChat): void {
    if (!chat.running) return;
    chat.running.type = 'CANCELLED';
    this.publish(chat, {type: 'stopped', mid: chat.running.id});
    this.finish(chat, chat.running);
  }

  private async writeAnswer(chat: ServerChat, line: Line, message: string): Promise<void> {
    this.stopAnswer(chat);
    const question: ChatMessage = {id: ++this.lastMessageId, type: 'USER', message};
    const answer: ChatMessage = {
      id: ++this.lastMessageId,
      type: 'SYSTEM',
      message: '',
      status: '',
      thinking: true,
    };
    chat.messages.push(question, answer);
    chat.running = answer;
    chat.lines.add(line);
    this.publish(chat, {type: 'query_message', v: question});
    this.publish(chat, {type: 'response_message', v: answer});
    this.publish(chat, {type: 'title', c_id: this.lastMessageId, v: message});
    for (let piece = this.chance.between(3, 150); piece > 0; piece--) {
      await pause(this.chance.between(20, 300));
      if (chat.running !== answer) return;
      const v = `${piece}阀`;
      answer.message += v;
      answer.thinking = false;
      this.publish(chat, {type: 'f', mid: answer.id, v});
    }
    this.finish(chat, answer);
  }
}
