import {getSharingByHash} from '@/api/sharing';
import {createQuestions} from '@/core/questions';
import {rowsOf} from '@/core/readers';
import {readMessage} from '@/state/chat/messages/readMessage';
import type {ChatMessage} from '@/state/chat/types';
import {withoutPrices} from './withoutPrices';
import type {SharedChat, SharingContextValue} from './SharingContext';

const PAGE_SIZE = 20;

/** Reads a whole shared conversation; none when there is none or a page cannot be read. */
async function readSharedChat(hash: string): Promise<{data?: SharedChat; noAnswer?: boolean}> {
  const messages: ChatMessage[] = [];
  for (let page = 1; ; page += 1) {
    const {success, data, noAnswer} = await getSharingByHash<ChatMessage>(hash, page, PAGE_SIZE);
    if (!success || !data) return {noAnswer};
    const rows = rowsOf(readMessage, data.messages?.data);
    for (const message of rows) messages.push(withoutPrices(message));
    if (!data.messages?.has_more || rows.length === 0)
      return {data: data.group && {group: data.group, messages}};
  }
}

type SharedChatMembers = Pick<
  SharingContextValue,
  'group' | 'groupMessages' | 'isGroupUnanswered' | 'refreshByHash'
>;

/** What the public page of a link reads. It needs no session, so visitors have this part of the store alone. */
export function createSharedChatMembers(
  set: (change: Partial<SharedChatMembers>) => void,
): SharedChatMembers {
  let wanted = '';
  let shown: string | undefined;
  const questions = createQuestions(() => wanted);
  return {
    group: undefined,
    groupMessages: [],
    isGroupUnanswered: false,

    async refreshByHash(hash) {
      wanted = hash;
      const reading = readSharedChat(hash);
      const answer = await questions.ask(hash, reading);
      const {data: chat, noAnswer = false} = await reading;
      // Read again while it shows, it is as good as before where nobody answers.
      if (answer && !(noAnswer && hash === shown))
        set({group: chat?.group, groupMessages: chat?.messages ?? [], isGroupUnanswered: noAnswer});
      if (answer && chat) shown = hash;
      return chat;
    },
  };
}
