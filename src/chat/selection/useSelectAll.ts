import type {MessageSource} from '@/state/chat/messages/messageSource';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** Picks every shown message that the server knows, the newest first. */
export function useSelectAll(source: MessageSource): () => void {
  const setSelectedMessages = useNavigationContext(workspace => workspace.setSelectedMessages);
  return () =>
    setSelectedMessages(
      source
        .get()
        .map(({id}) => Number(id))
        .filter(Number.isFinite)
        .reverse(),
    );
}
