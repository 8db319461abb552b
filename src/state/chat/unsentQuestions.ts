import {aFlag, aNumber, aText, listOf, needed, orElse, recordOf, rowsOf} from '@/core/readers';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {showToast} from '@/core/toast';
import {inOneTab, isInOtherTab} from '@/device/browsing/otherTabs';
import {returnToComposer, withdrawFromComposer} from './composerDrafts';
import {chatKey, isCreatedChat} from './messages/messageRecords';
import {readChatFile, readQuote} from './messages/readMessage';
import type {ChatFile, ChatId, ChatMessage, ComposerQuote} from './types';

/** What the user asked for and the server never got. */
export type UnsentQuestion = {
  text: string;
  quotes: ComposerQuote[];
  files: ChatFile[];
  /** The last of the server's messages that stood before it. */
  askedAfter?: number;
};

/**
 * Cut off: the app was closed before anybody knew whether the server has the question. The tab that asks it holds the
 * lock `askedAs` until then.
 */
type StoredQuestion = UnsentQuestion & {wasCutOff?: boolean; askedAs?: string};

/** Whether a list that came from the server holds a question that was given back. */
export function isAmong({text, askedAfter}: UnsentQuestion, messages: ChatMessage[]): boolean {
  const firstNew = messages.findIndex(({id}) => id === askedAfter) + 1;
  return messages
    .slice(firstNew)
    .some(({type, message, waiting}) => type === 'USER' && message === text && !waiting);
}

/** The questions of one chat. */
type Held = {
  questions: UnsentQuestion[];
  /** On their way to the server, and stored for the case that the app is closed before they are there. */
  asked: StoredQuestion[];
  /** Cut off in an earlier run: they show once the server's list lacks them, or when there is none. */
  hidden: UnsentQuestion[];
  /** All that came from an earlier run of the app. */
  restored: UnsentQuestion[];
  isRestored: Promise<void>;
};

/** A cut-off question shows after this time at the latest, though the server's list has not come. */
const LIST_LATEST_MS = 3000;

// Not with the cached messages: those give way when the device is full, and this is the only copy.
const STORED: StorageOptions = {namespace: 'user', type: 'local'};

const storageKey = (chatId: ChatId) => `unsent_questions_${chatKey(chatId)}`;

const readQuestion = recordOf<StoredQuestion>({
  text: needed(aText),
  quotes: orElse(listOf(readQuote), []),
  files: orElse(listOf(readChatFile), []),
  askedAfter: aNumber,
  wasCutOff: aFlag,
  askedAs: aText,
});

async function load(chatId: ChatId): Promise<StoredQuestion[]> {
  try {
    return rowsOf(readQuestion, await getGlobalStorageManager().get(storageKey(chatId), STORED));
  } catch (error) {
    console.error('[Chat] Failed to read unsent questions:', error);
    return [];
  }
}

export type UnsentQuestions = ReturnType<typeof createUnsentQuestions>;

/**
 * Puts unsent questions back into the composer of their chat, and remembers them: should the server have one after
 * all, it leaves the composer again. They outlast the app: who has no network often closes it, or loads the page
 * again.
 */
export function createUnsentQuestions() {
  const byChat = new Map<string, Held>();
  // A change of the user empties the device's store: only the first one finds something of an earlier run.
  let isFirstUser = true;
  /** The locks of the questions that were asked here, or taken over. */
  const own = new Set<string | undefined>([undefined]);

  async function save(chatId: ChatId, held: Held): Promise<void> {
    const elsewhere = (await load(chatId)).filter(({askedAs}) => !own.has(askedAs));
    const cutOff = held.hidden.map((question): StoredQuestion => ({...question, wasCutOff: true}));
    // The answer to a question of the assistant has no text to keep.
    const written = [...elsewhere, ...held.questions, ...cutOff, ...held.asked].filter(
      ({text}) => text !== '',
    );
    const storage = getGlobalStorageManager();
    try {
      if (written.length > 0) await storage.set(storageKey(chatId), written, STORED);
      else await storage.remove(storageKey(chatId), STORED);
    } catch (error) {
      console.error('[Chat] Failed to save unsent questions:', error);
    }
  }

  function takeOver(chatId: ChatId, held: Held, left: StoredQuestion[]): void {
    const shown: UnsentQuestion[] = [];
    for (const {wasCutOff, askedAs, ...question} of left) {
      own.add(askedAs);
      held.restored.push(question);
      (wasCutOff ? held.hidden : shown).push(question);
    }
    held.questions = [...shown, ...held.questions];
    const latestMs = isCreatedChat(chatId) ? LIST_LATEST_MS : 0;
    if (held.hidden.length > 0) setTimeout(() => reveal(chatId, held.hidden), latestMs);
  }

  async function restore(chatId: ChatId, held: Held): Promise<void> {
    const left: StoredQuestion[] = [];
    for (const question of await load(chatId)) {
      const {askedAs} = question;
      if (!askedAs || !(await isInOtherTab(askedAs))) left.push(question);
      // The tab that asks it is done with it one day, or closed.
      else
        void inOneTab(askedAs, async () => {
          const stored = await load(chatId);
          takeOver(
            chatId,
            held,
            stored.filter(other => other.askedAs === askedAs),
          );
          await save(chatId, held);
        });
    }
    takeOver(chatId, held, left);
  }

  function heldFor(chatId: ChatId): Held {
    const known = byChat.get(chatKey(chatId));
    if (known) return known;
    const held: Held = {questions: [], asked: [], hidden: [], restored: [], isRestored: Promise.resolve()};
    if (isFirstUser) held.isRestored = restore(chatId, held);
    byChat.set(chatKey(chatId), held);
    return held;
  }

  function store(chatId: ChatId): Promise<void> {
    const held = heldFor(chatId);
    return held.isRestored.then(() => save(chatId, held));
  }

  function change(chatId: ChatId, update: (questions: UnsentQuestion[]) => UnsentQuestion[]): void {
    const held = heldFor(chatId);
    held.questions = update(held.questions);
    void store(chatId);
  }

  /** The cut-off questions that the server never got are unsent ones from now on; the others are forgotten. */
  function reveal(chatId: ChatId, unsent: UnsentQuestion[]): void {
    const held = heldFor(chatId);
    if (held.hidden.length === 0) return;
    held.hidden = [];
    change(chatId, questions => [...unsent, ...questions]);
    for (const question of unsent) returnToComposer(chatId, question);
  }

  function release(chatId: ChatId, question: UnsentQuestion): void {
    change(chatId, questions => questions.filter(other => other !== question));
  }

  /** The server had the question after all. */
  function withdraw(chatId: ChatId, question: UnsentQuestion): void {
    if (heldFor(chatId).questions.includes(question)) withdrawFromComposer(chatId, question);
    release(chatId, question);
  }

  return {
    /** The user is told at once, wherever he is by now. */
    add(chatId: ChatId, question: UnsentQuestion, reason: string): void {
      showToast(reason, 'error');
      change(chatId, questions => [...questions, question]);
      returnToComposer(chatId, question);
    },

    /** Keeps a question for the next run of the app, until the returned function is called. */
    noteAsked(chatId: ChatId, question: UnsentQuestion): () => void {
      const held = heldFor(chatId);
      const askedAs = `question-${Date.now()}-${Math.random()}`;
      const asked: StoredQuestion = {...question, wasCutOff: true, askedAs};
      own.add(askedAs);
      let settle = () => {};
      const isSettled = new Promise<void>(resolve => (settle = resolve));
      void inOneTab(askedAs, () => isSettled);
      held.asked = [...held.asked, asked];
      void store(chatId);
      return () => {
        held.asked = held.asked.filter(other => other !== asked);
        void store(chatId).then(settle);
      };
    },

    /** Whether another tab is asking something in this chat. */
    async isAskedElsewhere(chatId: ChatId): Promise<boolean> {
      const asked = await Promise.all(
        (await load(chatId)).map(({askedAs}) => askedAs && isInOtherTab(askedAs)),
      );
      return asked.includes(true);
    },

    /** Brings back what an earlier run of the app has left in this chat. */
    restore: (chatId: ChatId): void => void heldFor(chatId),

    /** Whether an earlier run of the app has left something in this chat. */
    async holds(chatId: ChatId): Promise<boolean> {
      const held = heldFor(chatId);
      await held.isRestored;
      return held.restored.length > 0;
    },

    of: (chatId: ChatId): readonly UnsentQuestion[] => heldFor(chatId).questions,
    release,
    /** The user has sent what stood in the composer. */
    releaseAll(chatId: ChatId): void {
      const held = heldFor(chatId);
      const releaseEach = (questions: UnsentQuestion[]) =>
        questions.forEach(question => release(chatId, question));
      releaseEach(held.questions);
      void held.isRestored.then(() => releaseEach(held.restored));
    },
    withdraw,

    /** The server's list tells which of them it has: of an earlier run, or on their way when they were given up. */
    async compareRestored(chatId: ChatId, serverList: ChatMessage[]): Promise<void> {
      const held = heldFor(chatId);
      await held.isRestored;
      for (const question of held.questions) if (isAmong(question, serverList)) withdraw(chatId, question);
      reveal(
        chatId,
        held.hidden.filter(question => !isAmong(question, serverList)),
      );
    },

    /** A question of an earlier run, whatever has become of it since. The server may have it. */
    findRestored: (chatId: ChatId, text: string): UnsentQuestion | undefined =>
      heldFor(chatId).restored.find(question => question.text === text),

    /** The chat is deleted. */
    async forget(chatId: ChatId): Promise<void> {
      const held = heldFor(chatId);
      await held.isRestored;
      Object.assign(held, {questions: [], asked: [], hidden: [], restored: []} satisfies Partial<Held>);
      await save(chatId, held);
    },

    /** Another user has signed in. */
    clear(): void {
      isFirstUser = false;
      byChat.clear();
    },
  };
}
