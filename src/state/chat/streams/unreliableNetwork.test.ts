import AsyncStorage from '@react-native-async-storage/async-storage';
import {forgetDrafts, loadDrafts} from '@/core/drafts/keptDrafts';
import {onCrossPlatformEvent} from '@/core/eventBus';
import {keepFresh} from '@/state/freshness/freshness';
import {Chance} from '@/testing/chance';
import {newChatId} from '@/testing/streamTestServer';
import {signIn} from '@/testing/testServer';
import {UnreliableBackend} from '@/testing/unreliableBackend';
import {createChatEngine} from '../chatEngine';
import {clearComposer, composerDraftOf} from '../composerDrafts';
import type {ChatMessage} from '../types';

/** Rare races: between a question, a resume, a list and the way to the background. */
const HARD_SEEDS = [69, 915, 1003, 3300, 5651, 6186, 6658, 3323, 20140, 22230, 22552, 1052, 1313, 1872];
/** `npm run simulate` rides many more, a share in each process. */
const SESSIONS = Number(process.env.SIMULATED_SESSIONS ?? 60);
const FIRST_SEED = Number(process.env.FIRST_SEED ?? 1);
const STEPS = 30;
const GLANCE_MS = 100;
/** More than can hold a connection. */
const CHATS = 5;

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/**
 * One user on a train: he asks, stops, changes chats and apps, his phone kills the app, his other device asks, and
 * the network comes and goes, or is dead without a word.
 */
async function ride(seed: number) {
  await AsyncStorage.clear();
  await signIn('T1');
  const chance = new Chance(seed);
  const typing = new Chance(seed);
  const backend = new UnreliableBackend(chance);
  const chats = Array.from({length: CHATS}, newChatId);
  let engine = createChatEngine();
  let openId = chats[0]!;
  let isInBackground = false;
  let questionCount = 0;
  const asked: string[] = [];
  const titles: unknown[] = [];
  const stopListening = onCrossPlatformEvent('chat:titleUpdated', ({chatId}) => titles.push(chatId));
  const stopReading = keepFresh('openChat', ({chatId}) => engine.checkOpenChats(chatId));
  let stopLooking = () => {};
  /** Only a look shows what another device has asked. */
  const unseen = new Set<number>();

  const stream = {accessToken: 'T1', userId: 'u1'};
  const resume = () =>
    engine.streams.startGlobalSSEStream({...stream, chatId: openId, message: '', isResume: true});
  function openChat(chatId: number): void {
    openId = chatId;
    unseen.delete(chatId);
    stopLooking();
    stopLooking = engine.lists.subscribe(chatId, () => undefined);
    engine.loader.getMessages(chatId).catch(() => undefined);
    resume();
  }
  const anyChat = () => chats[chance.between(0, CHATS - 1)]!;
  function askOrStop(): void {
    if (engine.streams.getSSEState(openId).isGenerating) {
      // More often he asks something else meanwhile.
      if (chance.between(1, 4) === 1) void engine.stopChatGeneration(openId);
      else openChat(anyChat());
      return;
    }
    // What came back is sent as it is, or with the next question below it.
    const lines = composerDraftOf(openId).text.split('\n').filter(Boolean);
    if (lines.length === 0 || typing.between(0, 1)) {
      lines.push(`问题${++questionCount}`);
      asked.push(lines.at(-1)!);
    }
    clearComposer(openId);
    const message = lines.join('\n');
    const id = `${Date.now()}`;
    const question: ChatMessage = {id, type: 'USER', message, waiting: true};
    engine.lists.set(openId, messages => [...messages, question]);
    engine.streams.startGlobalSSEStream({...stream, chatId: openId, message, waitingMessageId: id});
  }
  /** Answers that were being written, then looked finished, and were not. */
  const falseEnds = new Set<string>();
  let begun = new Set<string>();
  async function live(ms: number): Promise<void> {
    for (let restMs = ms; restMs > 0; restMs -= GLANCE_MS) {
      await wait(Math.min(GLANCE_MS, restMs));
      const [question, answer] = engine.lists.get(openId).slice(-2);
      // Another device may ask in the moment in which this one is told that there is nothing to come.
      if (answer?.type !== 'SYSTEM' || !asked.includes(question!.message!.split('\n')[0]!)) continue;
      if (answer.isGenerating) begun.add(`${answer.id}`);
      else if (begun.has(`${answer.id}`) && !backend.isWhole(openId, answer)) falseEnds.add(`${answer.id}`);
    }
  }
  function changeApp(toBackground = !isInBackground): void {
    isInBackground = toBackground;
    if (toBackground) {
      engine.streams.stopAllGlobalSSEStreams();
      return;
    }
    engine.streams.setGlobalSSEAppSuspended(false);
    if (engine.streams.wasGlobalSSEStreamSuspended(openId)) resume();
  }
  async function startAnew(): Promise<void> {
    const device = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
    engine.forget();
    await forgetDrafts();
    await wait(5);
    await AsyncStorage.multiSet(device as [string, string][]);
    await loadDrafts('u1');
    engine = createChatEngine();
    begun = new Set();
    openChat(openId);
  }

  openChat(openId);
  for (let step = 0; step < STEPS; step++) {
    await live(chance.between(10, chance.between(0, 1) ? 6000 : 700));
    const choice = chance.between(1, 14);
    if (isInBackground || choice === 1) changeApp();
    else if (choice <= 6) askOrStop();
    else if (choice <= 8) backend.toggleNetwork();
    else if (choice <= 11) openChat(anyChat());
    else if (choice === 12) backend.fallSilent();
    else if (choice === 13) {
      const chatId = anyChat();
      unseen.add(chatId);
      backend.askElsewhere(chatId, `别处${step}`);
    } else await startAnew();
  }
  changeApp(false);
  backend.toggleNetwork(true);
  // Without a touch the open chat becomes whole; the others do when they are looked at.
  if (unseen.has(openId)) openChat(openId);
  await live(120_000);
  const shown = [linesOf(engine.lists.get(openId))];
  const stored = [linesOf(backend.messagesOf(openId))];
  const questions = [questionsIn(backend.messagesOf(openId))];
  for (const chatId of chats.filter(id => id !== openId)) {
    openChat(chatId);
    await wait(60_000);
    shown.push(linesOf(engine.lists.get(chatId)));
    stored.push(linesOf(backend.messagesOf(chatId)));
    questions.push(questionsIn(backend.messagesOf(chatId)));
  }

  const returned = chats.flatMap(chatId => composerDraftOf(chatId).text.split('\n').filter(Boolean));
  const lost = asked.filter(text => !questions.flat().includes(text));
  stopListening();
  stopReading();
  engine.forget();
  return {shown, stored, questions, returned: returned.toSorted(), lost: lost.toSorted(), titles, falseEnds};
}

const linesOf = (messages: ChatMessage[]) =>
  messages.map(({id, type, thinking, message}) => `${id} ${type} ${thinking ? '…' : ''} ${message}`);

const questionsIn = (messages: ChatMessage[]) =>
  messages.filter(({type}) => type === 'USER').flatMap(({message}) => message!.split('\n'));

it(
  'shows every answer whole and once, and has each question either answered once or back in the composer',
  async () => {
    jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask']});
    jest.spyOn(console, 'log').mockImplementation(() => undefined);
    jest.spyOn(console, 'error').mockImplementation(() => undefined);
    const seeds = Array.from({length: SESSIONS}, (_, place) => FIRST_SEED + place);
    for (const seed of [...HARD_SEEDS, ...seeds]) {
      const {shown, stored, questions, returned, lost, titles, falseEnds} = await ride(seed);
      expect({seed, falseEnds}).toEqual({seed, falseEnds: new Set()});
      expect({seed, messages: shown}).toEqual({seed, messages: stored});
      expect({seed, returned}).toEqual({seed, returned: lost});
      expect({seed, titles}).toEqual({seed, titles: [...new Set(titles)]});
      expect({seed, questions}).toEqual({seed, questions: questions.map(texts => [...new Set(texts)])});
    }
  },
  (HARD_SEEDS.length + SESSIONS) * 2000,
);
