import {createDrafts} from '@/core/drafts/createDrafts';
import {saveDrafts} from '@/core/drafts/keptDrafts';
import {aFlag, aNumber, aText, listOf, needed, orElse, recordOf} from '@/core/readers';
import {showToast} from '@/core/toast';
import {inOneTab, isInOtherTab} from '@/device/browsing/otherTabs';
import {hasComposerDraft, readAddedText, returnToComposer, withdrawFromComposer} from './composerDrafts';
import {chatKey, isAmong, isCreatedChat, NEW_CHAT, type SoughtQuestion} from './messages/messageRecords';
import {readChatFile, readQuote} from './messages/readMessage';
import type {ChatId, ChatMessage, Question} from './types';

/** What the user asked for and the server never got. */
export type UnsentQuestion = SoughtQuestion & Question;

/** Asked: it is on its way to the server. The tab that asks it holds the lock of its name meanwhile. */
type KeptQuestion = UnsentQuestion & {isAsked?: boolean};

/** A cut-off question shows after this time at the latest, though the server's list has not come. */
const LIST_LATEST_MS = 3000;

// Stored together with the composer that a question leaves, or comes back to: it stands in one of them at any time.
const kept = createDrafts(
  'question',
  recordOf<KeptQuestion>({
    text: needed(aText),
    quotes: orElse(listOf(readQuote), []),
    files: orElse(listOf(readChatFile), []),
    added: readAddedText,
    askedAfter: aNumber,
    askedAt: aText,
    isFirst: aFlag,
    isAsked: aFlag,
  }),
);

// The name of a lock must not begin with "-", as the id of the new chat does.
const startOf = (chatId: ChatId) => `chat${chatKey(chatId)}.`;

/** Two questions of one millisecond still have their order. */
let lastAt = 0;

/** Oldest first. */
const namesIn = (chatId: ChatId) =>
  kept
    .ids()
    .filter(name => name.startsWith(startOf(chatId)))
    .sort();

export type UnsentQuestions = ReturnType<typeof createUnsentQuestions>;

/**
 * Puts unsent questions back into the composer of their chat, and remembers them: should the server have one after
 * all, it leaves the composer again. They outlast the app: who has no network often closes it, or loads the page
 * again.
 */
export function createUnsentQuestions() {
  /** What this run of the app has asked or given back. */
  const own = new Set<string>();
  let session = 0;

  function keep(chatId: ChatId, question: KeptQuestion): string {
    lastAt = Math.max(Date.now(), lastAt + 1);
    const name = `${startOf(chatId)}${lastAt}-${Math.random()}`;
    own.add(name);
    kept.write(name, question);
    return name;
  }

  const formerIn = (chatId: ChatId) => namesIn(chatId).filter(name => !own.has(name));

  /** Those that no tab asks any more: it was closed before anybody knew whether the server has them. */
  async function findCutOff(chatId: ChatId): Promise<string[]> {
    const asked = formerIn(chatId).filter(name => kept.read(name)?.isAsked);
    const areElsewhere = await Promise.all(asked.map(isInOtherTab));
    return asked.filter((_, place) => !areElsewhere[place]);
  }

  /** The app ended while it took a question from the new chat into the one that was created for it. */
  function forgetMoved(): void {
    const times = kept
      .ids()
      .filter(name => !name.startsWith(startOf(NEW_CHAT)))
      .map(name => kept.read(name)?.askedAt);
    for (const name of namesIn(NEW_CHAT)) {
      const askedAt = kept.read(name)?.askedAt;
      if (askedAt && times.includes(askedAt)) kept.write(name, undefined);
    }
  }

  /** The cut-off questions that the server never got are unsent ones from now on; the others are forgotten. */
  async function reveal(chatId: ChatId, serverList: ChatMessage[] = []): Promise<void> {
    forgetMoved();
    for (const name of await findCutOff(chatId)) {
      const question = kept.read(name);
      if (!question?.isAsked) continue;
      if (isAmong(question, serverList)) kept.write(name, undefined);
      else {
        const {isAsked: _, ...unsent} = question;
        kept.write(name, unsent);
        returnToComposer(chatId, unsent);
      }
    }
  }

  const read = (names: string[]) => names.map(kept.read).filter(question => question !== undefined);
  const unsentIn = (chatId: ChatId): UnsentQuestion[] =>
    read(namesIn(chatId)).filter(({isAsked}) => !isAsked);

  function drop(chatId: ChatId, question: UnsentQuestion): boolean {
    const names = namesIn(chatId).filter(name => kept.read(name) === question);
    names.forEach(name => kept.write(name, undefined));
    return names.length > 0;
  }

  /** The server had the question after all. */
  function withdraw(chatId: ChatId, question: UnsentQuestion): void {
    if (drop(chatId, question)) withdrawFromComposer(chatId, question);
  }

  return {
    /** The user is told at once, wherever he is by now. */
    add(chatId: ChatId, question: UnsentQuestion, reason: string): void {
      showToast(reason, 'error');
      keep(chatId, question);
      returnToComposer(chatId, question);
    },

    /** Keeps a question for the next run of the app, until the returned function is called. */
    noteAsked(chatId: ChatId, question: UnsentQuestion): () => void {
      // The answer to a question of the assistant has no text to keep.
      if (question.text === '') return () => undefined;
      const name = keep(chatId, {...question, isAsked: true});
      void saveDrafts();
      let settle = () => {};
      const isSettled = new Promise<void>(resolve => (settle = resolve));
      void inOneTab(name, () => isSettled);
      return () => {
        kept.write(name, undefined);
        void saveDrafts().then(settle);
      };
    },

    /** Whether another tab is asking something in this chat. */
    isAskedElsewhere: async (chatId: ChatId): Promise<boolean> =>
      (await Promise.all(formerIn(chatId).map(isInOtherTab))).includes(true),

    /** Brings back what an earlier run of the app has left in this chat, or a tab leaves that is closed. */
    restore(chatId: ChatId): void {
      const before = session;
      // Not for the next user.
      const revealIn = (ms: number) => setTimeout(() => before === session && void reveal(chatId), ms);
      revealIn(isCreatedChat(chatId) ? LIST_LATEST_MS : 0);
      for (const name of formerIn(chatId)) void inOneTab(name, async () => void revealIn(LIST_LATEST_MS));
    },

    /** Whether the device holds a question of this chat. */
    holds: (chatId: ChatId): boolean => namesIn(chatId).length > 0,

    /** The newest chat whose first question the server is not known to have; the new chat where there is none. */
    chatOfFirst(): number {
      const chats = kept.ids().map(name => {
        const [question, chatId] = [kept.read(name), parseInt(name.slice('chat'.length))];
        // The answer to a question of the assistant has no text, and is no first question.
        const isFirst = question && question.text !== '' && question.askedAfter === undefined;
        return isFirst && (question.isAsked || hasComposerDraft(chatId)) ? chatId : NEW_CHAT;
      });
      return Math.max(NEW_CHAT, ...chats);
    },

    of: unsentIn,
    withdraw,

    /**
     * The server's list tells which of them it has: of an earlier run, or on their way when they were given up. Until
     * then they are remembered, also when the user has sent them again meanwhile, or thrown them away. One
     * that it lacks is remembered for as long as anything stands in the composer: it may be the same in other words.
     */
    async compare(chatId: ChatId, serverList: ChatMessage[]): Promise<void> {
      for (const question of unsentIn(chatId)) {
        if (isAmong(question, serverList)) withdraw(chatId, question);
        else if (!hasComposerDraft(chatId)) drop(chatId, question);
      }
      await reveal(chatId, serverList);
    },

    /** Questions of an earlier run that the server may have. */
    restoredIn: (chatId: ChatId): UnsentQuestion[] => read(formerIn(chatId)),

    /** The chat is deleted. */
    forget: (chatId: ChatId): void => namesIn(chatId).forEach(name => kept.write(name, undefined)),

    /** Another user has signed in. What is kept is his. */
    clear(): void {
      session += 1;
    },
  };
}
