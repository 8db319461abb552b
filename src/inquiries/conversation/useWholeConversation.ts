import {useEffect, useState} from 'react';
import {pause} from '@/core/pause';
import {hasOlderMessages} from '@/state/workspace/inquiries/messageLoads';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';

/** The user has stopped typing by then. */
const TYPED_MS = 400;
/** A server in trouble is asked ever less often, up to this pause. */
const LONGEST_PAUSE_MS = 10_000;

/**
 * Loads older messages of the open conversation for as long as a text is sought in it. Tells whether there may be
 * more to come.
 */
export function useWholeConversation(sought: string): boolean {
  const store = useWorkspaceStore();
  const [searched, setSearched] = useState('');

  useEffect(() => {
    if (!sought) return;
    let isWanted = true;
    const goesOn = () => {
      const state = store.getState();
      return isWanted && (hasOlderMessages(state) || state.aliConversation === 'coming');
    };
    const load = async () => {
      let pauseMs = TYPED_MS;
      for (await pause(TYPED_MS); goesOn();) {
        const {aliMessages, aliMessageLoadingMore, loadMoreAliMessages} = store.getState();
        const isAsked = hasOlderMessages(store.getState()) && !aliMessageLoadingMore;
        if (isAsked) await loadMoreAliMessages();
        const hasFailed = isAsked && store.getState().aliMessages === aliMessages;
        pauseMs = hasFailed ? Math.min(pauseMs * 2, LONGEST_PAUSE_MS) : TYPED_MS;
        // The page has yet to open the conversation, another load is under way, or the last one has failed.
        if (hasFailed || !isAsked) await pause(pauseMs);
      }
      if (isWanted) setSearched(sought);
    };
    void load();
    return () => void (isWanted = false);
  }, [sought, store]);

  return sought !== '' && searched !== sought;
}
