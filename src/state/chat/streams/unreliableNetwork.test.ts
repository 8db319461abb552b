import {newChatId} from '@/testing/streamTestServer';
import {signIn} from '@/testing/testServer';
import {Chance, UnreliableBackend} from '@/testing/unreliableBackend';
import {createChatStore, forgetChats, unsentQuestions} from '../chatStore';
import type {ChatMessage} from '../types';

/** Rare races: between a question, a resume, a list and the way to the background. */
const HARD_SEEDS = [69, 915, 1003, 3300, 5651, 6186, 6658];
/** `npm run simulate` rides many more. */
const SESSIONS = Number(process.env.SIMULATED_SESSIONS ?? 60);
const STEPS = 30;

const store = createChatStore();
const chat = store.getState();
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/** One user on a train: he asks, stops, changes chats and apps, starts the app anew, and the network comes and goes. */
async function ride(seed: number) {
  await signIn('T1');
  const chance = new Chance(seed);
  const backend = new UnreliableBackend(chance);
  const chats = [newChatId(), newChatId()] as const;
  let openId: number = chats[0];
  let isInBackground = false;
  let questionCount = 0;
  /** Since the app was started. */
  let asked: string[] = [];
  /** The questions that stand in the composer again. */
  let returned: {chatId: number; text: string}[] = [];

  function takeBack(): void {
    for (const question of unsentQuestions.of(openId)) {
      unsentQuestions.release(openId, question);
      returned.push({chatId: openId, text: question.text});
    }
  }
  const stopListening = unsentQuestions.subscribe({
    onAdd: takeBack,
    onWithdraw: ({text}) => {
      returned = returned.filter(question => question.text !== text);
    },
  });

  const stream = {accessToken: 'T1', userId: 'u1'};
  const resume = () => {
    if (chat.getSSEStreamState(openId).isGenerating) return;
    chat.startSSEStream({...stream, chatId: openId, message: '', isResume: true});
  };
  function openChat(chatId: number): void {
    openId = chatId;
    takeBack();
    chat.getMessages(chatId).catch(() => undefined);
    resume();
  }
  function askOrStop(): void {
    if (chat.getSSEStreamState(openId).isGenerating) {
      void chat.stopChatGeneration(openId);
      return;
    }
    const again = returned.shift();
    if (again && again.chatId !== openId) {
      returned.unshift(again);
      return;
    }
    const message = again?.text ?? `问题${++questionCount}`;
    if (!asked.includes(message)) asked.push(message);
    const id = `${Date.now()}`;
    const question: ChatMessage = {id, type: 'USER', message, waiting: true};
    chat.setMessages(openId, messages => [...messages, question]);
    chat.startSSEStream({...stream, chatId: openId, message, waitingMessageId: id});
  }
  function changeApp(toBackground = !isInBackground): void {
    isInBackground = toBackground;
    if (toBackground) {
      chat.stopAllSSEStreams();
      return;
    }
    chat.setSSEAppSuspended(false);
    if (chat.wasStreamSuspended(openId)) resume();
    chat.clearSuspendedStream(openId);
  }

  /** Only the server knows of the chats now. */
  function startAnew(): void {
    forgetChats(store);
    asked = [];
    returned = [];
    openChat(openId);
  }

  openChat(openId);
  for (let step = 0; step < STEPS; step++) {
    await wait(chance.between(10, chance.between(0, 1) ? 6000 : 700));
    const choice = chance.between(1, 11);
    if (isInBackground || choice === 1) changeApp();
    else if (choice <= 4) askOrStop();
    else if (choice <= 8) backend.toggleNetwork();
    else if (choice <= 10) openChat(chats[chance.between(0, 1)]!);
    else startAnew();
  }
  changeApp(false);
  backend.toggleNetwork(true);
  // Without a touch the open chat becomes whole; the other one does when it is looked at.
  const otherId = chats.find(id => id !== openId)!;
  await wait(60_000);
  const shown = [linesOf(chat.getMessagesFromMemory(openId))];
  const stored = [linesOf(backend.messagesOf(openId)), linesOf(backend.messagesOf(otherId))];
  openChat(otherId);
  await wait(60_000);
  shown.push(linesOf(chat.getMessagesFromMemory(otherId)));

  stopListening();
  chats.forEach(chat.stopSSEStream);
  const lost = asked.filter(text => !stored.flat().some(line => line.endsWith(` ${text}`)));
  return {shown, stored, returned: returned.map(({text}) => text).toSorted(), lost: lost.toSorted()};
}

const linesOf = (messages: ChatMessage[]) =>
  messages.map(({id, type, thinking, message}) => `${id} ${type} ${thinking ? '…' : ''} ${message}`);

const textOf = (line: string) => line.split(' ').at(-1);

it(
  'shows every answer whole and once, and has each question either answered once or back in the composer',
  async () => {
    jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask']});
    jest.spyOn(console, 'log').mockImplementation(() => undefined);
    jest.spyOn(console, 'error').mockImplementation(() => undefined);
    for (const seed of [...HARD_SEEDS, ...Array.from({length: SESSIONS}, (_, place) => place + 1)]) {
      const {shown, stored, returned, lost} = await ride(seed);
      expect({seed, messages: shown}).toEqual({seed, messages: stored});
      expect({seed, returned}).toEqual({seed, returned: lost});
      for (const questions of stored.map(lines => lines.filter(line => line.includes('USER')).map(textOf))) {
        expect({seed, questions}).toEqual({seed, questions: [...new Set(questions)]});
      }
    }
  },
  SESSIONS * 1000,
);
