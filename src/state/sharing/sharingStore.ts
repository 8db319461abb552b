import {createStore, type StoreApi} from 'zustand';
import {createMessageSharing, deleteSharingGroup} from '@/api/sharing';
import type {ChatMessage} from '@/state/chat/types';
import {createAnswerOrder} from '@/core/answerOrder';
import {createRetries} from '@/core/request/retries';
import type {AuthData} from '@/core/session/types';
import {singleRun} from '@/core/singleRun';
import {createShareImageFlow, type ShareImageFlow} from './shareImageFlow';
import {readSharedChat, readShareLinks} from './shareLinks';
import type {SharingContextValue} from './SharingContext';

interface Surroundings {
  session: AuthData | null;
  setGlobalLoading(isLoading: boolean): void;
}

export interface SharingStore {
  store: StoreApi<SharingContextValue>;
  imageFlow: ShareImageFlow;
  /** Tells the store what is around it now; a new session loads its links. */
  follow(now: Surroundings): void;
}

/** Keeps the user's share links and makes new ones, and turns messages into pictures. */
export function createSharingStore(): SharingStore {
  let around: Surroundings = {session: null, setGlobalLoading: () => undefined};
  let lastUserId: string | undefined;
  let linkChanges = 0;
  const sharedChats = createAnswerOrder();

  const imageFlow = createShareImageFlow({
    setGenerating(isGenerating) {
      store.setState({shareImageGenerating: isGenerating});
      around.setGlobalLoading(isGenerating);
    },
    onClose: () => store.setState({chatSharingMode: false}),
  });

  // Links are read once a session: without a network at that time none would show before the next one.
  const retries = createRetries();

  async function loadLinks(): Promise<void> {
    const {session} = around;
    if (!session) return store.setState({groups: []});
    for (;;) {
      const changes = linkChanges;
      const {links, noAnswer} = await readShareLinks(session.accessToken);
      if (around.session?.userId !== session.userId) return;
      retries.note('links', noAnswer, refreshLinks);
      // What cannot be read anew is still public and can still be deleted, so it stays in the list.
      if (!links) return;
      // Pages read before and after a change do not fit together.
      if (changes === linkChanges) return store.setState({groups: links});
    }
  }
  // Made anew for each session: a new user does not wait for the former one's load.
  let refreshLinks = singleRun(loadLinks);

  function changeLinks(groups: SharingContextValue['groups']) {
    linkChanges += 1;
    store.setState({groups});
  }

  const store = createStore<SharingContextValue>((set, get) => ({
    group: undefined,
    groupMessages: [],
    isGroupUnanswered: false,
    groups: [],
    chatSharingMode: false,
    shareImageGenerating: false,

    async refreshByHash(hash) {
      const number = sharedChats.ask();
      const {chat, noAnswer = false} = await readSharedChat(hash);
      if (!sharedChats.isOutdated(number)) {
        sharedChats.show(number);
        set({group: chat?.group, groupMessages: chat?.messages ?? [], isGroupUnanswered: noAnswer});
      }
      return chat;
    },

    async refreshGroups() {
      await refreshLinks();
      return get().groups;
    },

    async createSharing(name, message_ids, chat_id) {
      const {session} = around;
      if (!session) return undefined;
      const {success, data} = await createMessageSharing({name, message_ids, chat_id}, session);
      if (!success || !data?.group) return undefined;
      const {group} = data;
      if (around.session?.userId === session.userId) {
        // The caller waits for the link, not for the list.
        changeLinks([group, ...get().groups]);
        void refreshLinks();
      }
      return {group};
    },

    async deleteSharing(id) {
      const {session} = around;
      if (!session) return false;
      const {success} = await deleteSharingGroup(id, session);
      if (!success) return false;
      changeLinks(get().groups.filter(link => link.id !== id));
      if (get().group?.id === id) set({group: undefined, groupMessages: []});
      return true;
    },

    setChatSharingMode: chatSharingMode => set({chatSharingMode}),
    generateShareImageFromMessages: async (messages: ChatMessage[]) => imageFlow.start(messages),
  }));

  /** Nothing of the former user may show under the next one. */
  function forgetUser() {
    imageFlow.close();
    store.setState({groups: []});
  }

  return {
    store,
    imageFlow,

    follow(now) {
      const {session: before} = around;
      around = now;
      const {session} = now;
      if (session === before) return;
      retries.stop();
      // The picture of a chat must not stay open over the sign-in.
      if (!session) return imageFlow.close();
      if (lastUserId !== undefined && lastUserId !== session.userId) forgetUser();
      lastUserId = session.userId;
      refreshLinks = singleRun(loadLinks);
      void refreshLinks();
    },
  };
}
