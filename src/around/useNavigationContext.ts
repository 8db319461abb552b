import {useMemo, useSyncExternalStore} from 'react';
import type {StoreApi} from 'zustand';
import {createStoreAccessor} from '@/core/accessor';
import {watchDrafts} from '@/core/drafts/keptDrafts';
import {addToComposer, changeComposerDraft, composerDraftOf} from '@/state/chat/composerDrafts';
import {WorkspaceContext, type NavigationContext, type Setter} from '@/state/workspace/NavigationContext';

type WithComposer = NavigationContext & {
  /** What is written in the open chat and not sent yet. */
  chatInput: string;
  /** Puts a text beside what the user has written there. Only a function of the old text replaces it. */
  setChatInput: Setter<string>;
};

const useStore = createStoreAccessor(
  WorkspaceContext,
  'useNavigationContext must be used within a NavigationProvider',
);

function joinComposer(store: StoreApi<NavigationContext>) {
  const setChatInput: Setter<string> = next => {
    const chatId = store.getState().selectedConversationId;
    if (typeof next === 'function') changeComposerDraft(chatId, ({text}) => ({text: next(text)}));
    else addToComposer(chatId, {text: next});
  };

  let workspace = store.getState();
  let joined: WithComposer = {...workspace, chatInput: '', setChatInput};
  return {
    /** Gives the same record for as long as nothing has changed. */
    read() {
      const now = store.getState();
      const chatInput = composerDraftOf(now.selectedConversationId).text;
      if (now !== workspace || chatInput !== joined.chatInput) joined = {...now, chatInput, setChatInput};
      workspace = now;
      return joined;
    },
    subscribe(listener: () => void) {
      const stops = [store.subscribe(listener), watchDrafts(listener)];
      return () => stops.forEach(stop => stop());
    },
  };
}

/**
 * The workspace's store, with the open chat's composer. For code around the app: its screens read the two apart, and
 * typing redraws the composer alone.
 */
export function useNavigationContext(): WithComposer;
export function useNavigationContext<T>(select: (state: WithComposer) => T): T;
export function useNavigationContext(select: (state: WithComposer) => unknown = state => state) {
  const store = useStore();
  const {read, subscribe} = useMemo(() => joinComposer(store), [store]);
  return useSyncExternalStore(subscribe, () => select(read()));
}
