import {NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import type {MessageLists} from './messages/messageLists';
import {buildResumeRequest} from './streams/streamRequest';
import type {ChatId, ChatMessage, ChatStreamRequest, MessageId} from './types';
import {isAmong, type UnsentQuestion, type UnsentQuestions} from './unsentQuestions';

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
  let unconfirmed: ChatStreamRequest[] = [];
  /** These went back to the user because no answer came. The server may have them as well. */
  let returned: UnsentQuestion[] = [];

  function giveBack(requests: ChatStreamRequest[], reason: string, isRefused = false): UnsentQuestion[] {
    unconfirmed = unconfirmed.filter(request => !requests.includes(request));
    return requests.map(request => {
      const shown = lists.get(chatId);
      const place = shown.findIndex(({id}) => id === request.waitingMessageId);
      const before = shown.slice(0, Math.max(place, 0)).map(({id}) => id);
      lists.updateMessages(chatId, messages => withdraw(messages, request, isRefused));
      const question = {
        text: (request.waitingMessageId && request.message) || '',
        quotes: request.quotes ?? [],
        files: request.files ?? [],
        askedAfter: before.findLast(id => typeof id === 'number'),
      };
      unsent.add(chatId, question, reason);
      return question;
    });
  }

  /** The user need not ask these again. */
  function recall(hasArrived: (question: UnsentQuestion) => boolean): void {
    const arrived = returned.filter(hasArrived);
    returned = returned.filter(question => !arrived.includes(question));
    for (const question of arrived) {
      unsent.withdraw(chatId, question);
      // Nor what he has asked again since.
      const repeated = unconfirmed.filter(({message}) => message === question.text);
      unconfirmed = unconfirmed.filter(request => !repeated.includes(request));
      lists.updateMessages(chatId, messages =>
        repeated.reduce((left, request) => withdraw(left, request), messages),
      );
    }
  }

  /** Gives all that is open back to the user. Should the server have some of it after all, that is taken along. */
  function giveUp(): void {
    returned = [...returned, ...giveBack(unconfirmed, NETWORK_ERROR_TEXT)];
  }

  /** Looks up in the server's list what it has. Gives whether the list could be had. */
  async function lookUp(): Promise<boolean> {
    const asked = unconfirmed;
    try {
      await refreshMessages(chatId);
    } catch {
      return false;
    }
    const messages = lists.get(chatId);
    unconfirmed = unconfirmed.filter(request => !asked.includes(request) || isMissing(request, messages));
    recall(question => isAmong(question, messages));
    return true;
  }

  return {
    add(request: ChatStreamRequest): void {
      if (!unconfirmed.includes(request)) unconfirmed = [...unconfirmed, request];
    },

    /**
     * The request, or one for its answer alone: when a question was given back because no answer came, the server
     * may have it from the first time.
     */
    async withoutRepeating(request: ChatStreamRequest): Promise<ChatStreamRequest> {
      const isSame = (question: UnsentQuestion) => question.text !== '' && question.text === request.message;
      if (returned.some(isSame) && (await lookUp())) returned = returned.filter(other => !isSame(other));
      return unconfirmed.includes(request) ? request : buildResumeRequest(request);
    },

    isOpen: (): boolean => unconfirmed.length > 0 || returned.length > 0,
    isUnconfirmed: (request: ChatStreamRequest): boolean => unconfirmed.includes(request),
    isShownAs: (messageId: MessageId): boolean =>
      unconfirmed.some(({waitingMessageId}) => waitingMessageId === messageId),

    /**
     * The server confirms a question. After a break that comes with the resumed stream, whose request asks nothing,
     * and it may be the question of another device.
     */
    confirm(request: ChatStreamRequest, text: unknown): ChatStreamRequest | undefined {
      const confirmed = unconfirmed.includes(request)
        ? request
        : unconfirmed.find(({waitingMessageId, message}) => waitingMessageId && message === text);
      unconfirmed = unconfirmed.filter(asked => asked !== confirmed);
      if (!confirmed) recall(question => question.text === text);
      return confirmed;
    },

    /** No event confirms the answer to a question of the assistant: the server takes it or refuses it. */
    accept(request: ChatStreamRequest): void {
      if (request.resume_value) unconfirmed = unconfirmed.filter(asked => asked !== request);
    },

    refuse(request: ChatStreamRequest, reason: string): void {
      giveBack([request], reason, true);
      // The assistant's question may have been answered elsewhere.
      if (request.resume_value) refreshMessages(chatId).catch(() => undefined);
    },

    giveUp,
    lookUp,

    /** The server is done with the chat: what it does not have now it never got. Gives whether that is known. */
    async settle(): Promise<boolean> {
      const asked = unconfirmed;
      const isKnown = await lookUp();
      const open = giveBack(
        asked.filter(request => unconfirmed.includes(request)),
        NETWORK_ERROR_TEXT,
      );
      returned = isKnown ? [] : [...returned, ...open];
      return isKnown;
    },

    forget(): void {
      unconfirmed = [];
      returned = [];
    },
  };
}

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
