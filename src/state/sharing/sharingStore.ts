import {createStore, type StoreApi} from 'zustand';
import {settled} from '@/api/settled';
import {createMessageSharing, deleteSharingGroup, getSharingGroups, type SharingGroup} from '@/api/sharing';
import {refusalText} from '@/core/request/failureText';
import type {ChatMessage} from '@/state/chat/types';
import {onlyNews} from '@/core/onlyNews';
import {createQuestions} from '@/core/questions';
import type {AuthData} from '@/core/session/types';
import {showToast} from '@/core/toast';
import {keepFresh} from '@/state/freshness/freshness';
import {tellRefusal} from '@/state/freshness/tellRefusal';
import {pageOfResult} from '@/state/lists/listPages';
import {createListReader} from '@/state/lists/listReader';
import {createSharedChatMembers} from './sharedChat';
import {createShareImageFlow, type ShareImageFlow} from './shareImageFlow';
import {findNewLink, LINKS_PER_PAGE} from './shareLinks';
import type {SharingContextValue} from './SharingContext';

interface Surroundings {
  session: AuthData | null;
  setGlobalLoading(isLoading: boolean): void;
}

export interface SharingStore {
  store: StoreApi<SharingContextValue>;
  imageFlow: ShareImageFlow;
  /** Tells the store what is around it now. */
  follow(now: Surroundings): void;
  /** Reads the links again when they may have changed, until the returned function is called. */
  listen(): () => void;
}

const NO_LINKS = {groups: [], groupsPhase: 'unread'} satisfies Partial<SharingContextValue>;

/** Keeps the user's share links and makes new ones, and turns messages into pictures. */
export function createSharingStore(): SharingStore {
  let around: Surroundings = {session: null, setGlobalLoading: () => undefined};
  let lastUserId: string | undefined;

  const imageFlow = createShareImageFlow({
    setGenerating(isGenerating) {
      store.setState({shareImageGenerating: isGenerating});
      around.setGlobalLoading(isGenerating);
    },
    onClose: () => store.setState({chatSharingMode: false}),
  });

  const questions = createQuestions(() => around.session?.userId);

  const links = createListReader<SharingGroup>({
    failure: 'Failed to fetch the share links:',
    retries: questions,
    question: () => (around.session ? {userId: around.session.userId, filter: ''} : undefined),
    readPage: page => pageOfResult(getSharingGroups(page, LINKS_PER_PAGE, around.session)),
    keyOf: ({id}) => id,
    get: () => ({rows: store.getState().groups, phase: store.getState().groupsPhase}),
    set: ({rows: groups, phase: groupsPhase}) => store.setState({groups, groupsPhase}),
  });

  const store: StoreApi<SharingContextValue> = createStore<SharingContextValue>((set, get) => ({
    ...createSharedChatMembers(set),
    ...NO_LINKS,
    chatSharingMode: false,
    shareImageGenerating: false,

    async refreshGroups() {
      await links.load();
      return get().groups;
    },

    async createSharing(name, message_ids, chat_id) {
      const {session} = around;
      if (!session) return undefined;
      const request = {name, message_ids, chat_id};
      // Those from before: the list may be read again meanwhile, and hold the new one.
      const held = get().groups;
      const isWanted = questions.watch();
      const result = await settled(createMessageSharing(request, session), () =>
        findNewLink(request, held, session.accessToken),
      );
      if (!result.data) return void tellRefusal(result, '对话', '创建分享链接失败');
      const {group} = result.data;
      if (isWanted()) links.change(rows => [group, ...rows.filter(({id}) => id !== group.id)]);
      return {group};
    },

    async deleteSharing(id) {
      const {session} = around;
      if (!session) return false;
      const {success, error, isMissing} = await deleteSharingGroup(id, session);
      // One that was deleted elsewhere is what the user wants it to be.
      if (!success && !isMissing) {
        showToast(refusalText(error, '删除失败'), 'error');
        return false;
      }
      links.change(rows => rows.filter(link => link.id !== id));
      if (get().group?.id === id) set({group: undefined, groupMessages: []});
      return true;
    },

    setChatSharingMode: chatSharingMode => set(onlyNews({chatSharingMode})),
    generateShareImageFromMessages: async (messages: ChatMessage[]) => imageFlow.start(messages),
  }));

  /** Nothing of the former user may show under the next one. */
  function forgetUser() {
    imageFlow.close();
    store.setState(NO_LINKS);
  }

  return {
    store,
    imageFlow,

    follow(now) {
      const {session: before} = around;
      around = now;
      const {session} = now;
      if (session === before) return;
      questions.stop();
      // The picture of a chat must not stay open over the sign-in.
      if (!session) return imageFlow.close();
      if (lastUserId !== undefined && lastUserId !== session.userId) forgetUser();
      lastUserId = session.userId;
    },

    listen: () => keepFresh('shareLinks', links.refresh),
  };
}
