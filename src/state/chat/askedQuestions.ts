import {emitCrossPlatformEvent} from '@/core/eventBus';
import {NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import {whenIdle} from '@/core/whenIdle';
import {moveDraftToNewChat} from './composerDrafts';
import type {MessageLists} from './messages/messageLists';
import {isAmong, NEW_CHAT} from './messages/messageRecords';
import {holdsQuestion, withoutQuestion} from './questionParts';
import {buildResumeRequest} from './streams/streamRequest';
import type {ChatId, ChatMessage, ChatStreamRequest, MessageId} from './types';
import type {UnsentQuestion, UnsentQuestions} from './unsentQuestions';

const RESTORE_LATEST_MS = 300;

type Surroundings = {
  lists: MessageLists;
  unsent: UnsentQuestions;
  refreshMessages: (chatId: ChatId) => Promise<ChatMessage[]>;
};

export type AskedQuestions = ReturnType<typeof createAskedQuestions>;

/**
 * What the user asked in one chat, until it is known whether the server has it. The user's answer to a question
 * of the assistant counts as one, too.
 */
export function createAskedQuestions(chatId: ChatId, {lists, unsent, refreshMessages}: Surroundings) {
  /** Each with the function that lets the device forget it. */
  const unconfirmed = new Map<ChatStreamRequest, () => void>();
  /** These went back to the user because no answer came. The server may have them as well. */
  let returned: UnsentQuestion[] = [];
  // No chat waits for this to open: the device is asked in the middle of its first drawing.
  whenIdle(() => unsent.restore(chatId), RESTORE_LATEST_MS, 0);

  function add(request: ChatStreamRequest): void {
    if (!unconfirmed.has(request)) unconfirmed.set(request, unsent.noteAsked(chatId, questionOf(request)));
  }

  function settle(request: ChatStreamRequest): void {
    unconfirmed.get(request)?.();
    unconfirmed.delete(request);
  }

  /**
   * Questions that were given back, in this run of the app or in an earlier one, and stand in this one. The longest
   * come first: one may have been sent again together with another.
   */
  const findFormer = (request: ChatStreamRequest): UnsentQuestion[] =>
    [...returned, ...unsent.restoredIn(chatId)]
      .filter(question => question.text !== '' && holdsQuestion(partsOf(request), question))
      .sort((one, other) => other.text.length - one.text.length);

  function questionOf(request: ChatStreamRequest): UnsentQuestion {
    const {waitingMessageId, message, added} = request;
    const former = findFormer(request).find(({text}) => text === message);
    const shown = lists.get(chatId);
    const place = shown.findIndex(({id}) => id === waitingMessageId);
    const before = shown.slice(0, Math.max(place, 0)).map(({id}) => id);
    return {
      ...partsOf(request),
      text: (waitingMessageId && message) || '',
      added,
      // A question that is asked again may have reached the server the first time.
      askedAfter: former ? former.askedAfter : before.findLast(id => typeof id === 'number'),
      askedAt: former ? former.askedAt : shown[place]?.created_at,
      isFirst: former ? former.isFirst : request.isFirstQuestion,
    };
  }

  function giveBack(request: ChatStreamRequest, reason: string, isRefused = false): UnsentQuestion {
    const question = questionOf(request);
    lists.updateMessages(chatId, messages => withdraw(messages, request, isRefused));
    // A chat that was made for a refused question is removed with it.
    const isChatLeft = !(isRefused && request.isFirstQuestion);
    if (!isChatLeft) {
      moveDraftToNewChat(chatId);
      emitCrossPlatformEvent('chat:firstQuestionRefused', {chatId});
    }
    unsent.add(isChatLeft ? chatId : NEW_CHAT, question, reason);
    settle(request);
    return question;
  }

  /** The user need not ask these again. */
  function recall(hasArrived: (question: UnsentQuestion) => boolean): void {
    const arrived = returned.filter(hasArrived);
    returned = returned.filter(question => !arrived.includes(question));
    for (const question of arrived) {
      unsent.withdraw(chatId, question);
      // The user may have asked the same again meanwhile. That is not asked twice.
      const repeated = [...unconfirmed.keys()].filter(
        request => holdsQuestion(question, partsOf(request)) && holdsQuestion(partsOf(request), question),
      );
      repeated.forEach(settle);
      lists.updateMessages(chatId, messages =>
        repeated.reduce((left, request) => withdraw(left, request), messages),
      );
    }
  }

  /** What was typed beside questions that the server has turned out to have is asked without them. */
  function shorten(request: ChatStreamRequest, arrived: UnsentQuestion[]): ChatStreamRequest {
    const asked = partsOf(request);
    const {text: message, ...parts} = arrived.reduce(withoutQuestion, asked);
    if (message === asked.text) return request;
    const hasText = message.trim() !== '';
    const isOver = !hasText && parts.quotes.length === 0;
    // Companies that he has added since are asked about in the same words.
    const left = hasText ? {message, ...parts} : {quotes: parts.quotes};
    const next = {...request, ...left};
    if (!isOver) add(next);
    settle(request);
    lists.updateMessages(chatId, messages =>
      isOver
        ? withdraw(messages, request)
        : messages.map(shown => (shown.id === request.waitingMessageId ? {...shown, ...left} : shown)),
    );
    return isOver ? buildResumeRequest(request) : next;
  }

  /** Looks up in the server's list what it has. Gives whether the list could be had. */
  async function lookUp(): Promise<boolean> {
    const asked = [...unconfirmed.keys()];
    try {
      await refreshMessages(chatId);
    } catch {
      return false;
    }
    const messages = lists.get(chatId);
    asked.filter(request => !isMissing(request, messages)).forEach(settle);
    recall(question => isAmong(question, messages));
    return true;
  }

  /** Gives back what the server is not known to have, and tells what that was and whether the list could be had. */
  async function returnMissing() {
    const asked = [...unconfirmed.keys()];
    const isKnown = await lookUp();
    const missing = asked
      .filter(request => unconfirmed.has(request))
      .map(request => giveBack(request, NETWORK_ERROR_TEXT));
    return {isKnown, missing};
  }

  return {
    add,

    /**
     * The request, or one for its answer alone: when a question was given back because no answer came, the server
     * may have it from the first time. Nothing when that cannot be found out.
     */
    async withoutRepeating(request: ChatStreamRequest): Promise<ChatStreamRequest | undefined> {
      const former = findFormer(request);
      if (former.length > 0) {
        if (!(await lookUp())) return undefined;
        returned = returned.filter(question => !former.includes(question));
      }
      if (!unconfirmed.has(request)) return buildResumeRequest(request);
      const messages = lists.get(chatId);
      return shorten(
        request,
        former.filter(question => isAmong(question, messages)),
      );
    },

    isOpen: (): boolean => unconfirmed.size > 0 || returned.length > 0,
    isUnconfirmed: (request: ChatStreamRequest): boolean => unconfirmed.has(request),
    isShownAs: (messageId: MessageId): boolean =>
      [...unconfirmed.keys()].some(({waitingMessageId}) => waitingMessageId === messageId),

    /**
     * The server confirms a question. After a break that comes with the resumed stream, whose request asks nothing,
     * and it may be the question of another device.
     */
    confirm(request: ChatStreamRequest, text: unknown): ChatStreamRequest | undefined {
      const confirmed = unconfirmed.has(request)
        ? request
        : [...unconfirmed.keys()].find(({waitingMessageId, message}) => waitingMessageId && message === text);
      if (confirmed) settle(confirmed);
      else recall(question => question.text === text);
      return confirmed;
    },

    /** No event confirms the answer to a question of the assistant: the server takes it or refuses it. */
    accept(request: ChatStreamRequest): void {
      if (request.resume_value) settle(request);
    },

    refuse(request: ChatStreamRequest, reason: string): void {
      giveBack(request, reason, true);
      // The assistant's question may have been answered elsewhere.
      if (request.resume_value) refreshMessages(chatId).catch(() => undefined);
    },

    /** Nobody answers. Should the server have some of it after all, that is taken along. Gives whether there was any. */
    async giveUp(): Promise<boolean> {
      if (unconfirmed.size === 0) return false;
      const {missing} = await returnMissing();
      returned = [...returned, ...missing];
      return missing.length > 0;
    },
    lookUp,

    /** The server is done with the chat: what it does not have now it never got. Gives whether that is known. */
    async settle(): Promise<boolean> {
      const former = returned;
      const {isKnown, missing} = await returnMissing();
      // What was given back meanwhile may have reached the server behind the list.
      returned = isKnown
        ? returned.filter(question => !former.includes(question))
        : [...returned, ...missing];
      return isKnown;
    },

    forget(): void {
      unconfirmed.clear();
      returned = [];
    },
  };
}

const partsOf = ({message = '', quotes, files}: ChatStreamRequest) => ({
  text: message,
  quotes: quotes ?? [],
  files: files ?? [],
});

const isAnswerOf =
  (request: ChatStreamRequest) => (interrupt: NonNullable<ChatMessage['interrupts']>[number]) =>
    interrupt?.resume_value?.resume_at === request.resume_value?.resume_at;

/** Whether a list that came from the server shows that the server knows nothing of the request. */
function isMissing(request: ChatStreamRequest, messages: ChatMessage[]): boolean {
  if (request.waitingMessageId) return messages.some(({id}) => id === request.waitingMessageId);
  const asked = messages.find(({id}) => id === request.message_id);
  return asked !== undefined && !asked.interrupts?.some(isAnswerOf(request));
}

/** Takes an unsent question out of the list again, or opens the assistant's question for a new answer. */
function withdraw(messages: ChatMessage[], request: ChatStreamRequest, isRefused = false): ChatMessage[] {
  if (request.waitingMessageId) return messages.filter(({id}) => id !== request.waitingMessageId);
  return messages.map(message => {
    if (message.id !== request.message_id || !message.interrupts?.some(isAnswerOf(request))) return message;
    const interrupts = message.interrupts.map(interrupt => {
      if (!interrupt || !isAnswerOf(request)(interrupt)) return interrupt;
      const {resume_value: _unsent, ...open} = interrupt;
      return isRefused ? {...open, is_refused: true} : open;
    });
    return {...message, interrupts, thinking: false};
  });
}
