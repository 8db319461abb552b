import {aNumber, aText, listOf, needed, orElse, recordOf, rowsOf} from '@/core/readers';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {showToast} from '@/core/toast';
import {returnToComposer, withdrawFromComposer} from './composerDrafts';
import {chatKey} from './messages/messageRecords';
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

/** Whether a list that came from the server holds a question that was given back. */
export function isAmong({text, askedAfter}: UnsentQuestion, messages: ChatMessage[]): boolean {
  const firstNew = messages.findIndex(({id}) => id === askedAfter) + 1;
  return messages
    .slice(firstNew)
    .some(({type, message, waiting}) => type === 'USER' && message === text && !waiting);
}

type Listener = {
  /** Some chat has one more. */
  onAdd: () => void;
  /** A question is not to be asked any more. */
  onWithdraw: (question: UnsentQuestion) => void;
};

/** The questions of one chat. `restored` gives those of an earlier run of the app, once they are among them. */
type Held = {questions: UnsentQuestion[]; restored: Promise<UnsentQuestion[]>};

// Not with the cached messages: those give way when the device is full, and this is the only copy.
const STORED: StorageOptions = {namespace: 'user', type: 'local'};

const storageKey = (chatId: ChatId) => `unsent_questions_${chatKey(chatId)}`;

const readQuestion = recordOf<UnsentQuestion>({
  text: needed(aText),
  quotes: orElse(listOf(readQuote), []),
  files: orElse(listOf(readChatFile), []),
  askedAfter: aNumber,
});

async function load(chatId: ChatId): Promise<UnsentQuestion[]> {
  try {
    return rowsOf(readQuestion, await getGlobalStorageManager().get(storageKey(chatId), STORED));
  } catch (error) {
    console.error('[Chat] Failed to read unsent questions:', error);
    return [];
  }
}

async function save(chatId: ChatId, questions: UnsentQuestion[]): Promise<void> {
  // The answer to a question of the assistant has no text to keep.
  const written = questions.filter(({text}) => text !== '');
  const storage = getGlobalStorageManager();
  try {
    if (written.length > 0) await storage.set(storageKey(chatId), written, STORED);
    else await storage.remove(storageKey(chatId), STORED);
  } catch (error) {
    console.error('[Chat] Failed to save unsent questions:', error);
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
  const listeners = new Set<Listener>();
  // A change of the user empties the device's store: only the first one finds something of an earlier run.
  let isFirstUser = true;

  const tellAdded = () => listeners.forEach(({onAdd}) => onAdd());
  const tellWithdrawn = (question: UnsentQuestion) =>
    listeners.forEach(({onWithdraw}) => onWithdraw(question));

  function heldFor(chatId: ChatId): Held {
    const known = byChat.get(chatKey(chatId));
    if (known) return known;
    const held: Held = {
      questions: [],
      restored: Promise.resolve(isFirstUser ? load(chatId) : []).then(stored => {
        held.questions = [...stored, ...held.questions];
        if (stored.length > 0) tellAdded();
        return stored;
      }),
    };
    byChat.set(chatKey(chatId), held);
    return held;
  }

  function change(chatId: ChatId, update: (questions: UnsentQuestion[]) => UnsentQuestion[]): void {
    const held = heldFor(chatId);
    held.questions = update(held.questions);
    void held.restored.then(() => save(chatId, held.questions));
  }

  function release(chatId: ChatId, question: UnsentQuestion): void {
    change(chatId, questions => questions.filter(other => other !== question));
  }

  /** The server had the question after all. */
  function withdraw(chatId: ChatId, question: UnsentQuestion): void {
    if (heldFor(chatId).questions.includes(question)) withdrawFromComposer(chatId, question);
    release(chatId, question);
    tellWithdrawn(question);
  }

  return {
    /** The user is told at once, wherever he is by now. */
    add(chatId: ChatId, question: UnsentQuestion, reason: string): void {
      showToast(reason, 'error');
      change(chatId, questions => [...questions, question]);
      returnToComposer(chatId, question);
      tellAdded();
    },

    of: (chatId: ChatId): readonly UnsentQuestion[] => heldFor(chatId).questions,
    release,
    /** The user has sent what stood in the composer. */
    releaseAll(chatId: ChatId): void {
      const {questions, restored} = heldFor(chatId);
      questions.forEach(question => release(chatId, question));
      void restored.then(stored => stored.forEach(question => release(chatId, question)));
    },
    withdraw,

    /** No stream looks after the questions of an earlier run: the server's list tells which of them it has. */
    async compareRestored(chatId: ChatId, serverList: ChatMessage[]): Promise<void> {
      const held = heldFor(chatId);
      for (const question of await held.restored) {
        if (held.questions.includes(question) && isAmong(question, serverList)) withdraw(chatId, question);
      }
    },

    subscribe(listener: Listener): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },

    /** Another user has signed in. */
    clear(): void {
      isFirstUser = false;
      const former = [...byChat.values()].flatMap(({questions}) => questions);
      byChat.clear();
      former.forEach(tellWithdrawn);
    },
  };
}
