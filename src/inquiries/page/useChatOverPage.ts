import {useCallback, useState} from 'react';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';

export interface ChatOverPage {
  isChatOpen: boolean;
  setChatOpen: (isOpen: boolean) => void;
}

/** The assistant's chat lies over the conversation that it was opened from, and goes with the next selection. */
export function useChatOverPage(): ChatOverPage {
  const store = useWorkspaceStore();
  const inquirer = useNavigationContext(workspace => workspace.selectedAliInquirer);
  const [openedOver, setOpenedOver] = useState<typeof inquirer>(null);
  return {
    isChatOpen: inquirer !== null && openedOver === inquirer,
    setChatOpen: useCallback(
      isOpen => setOpenedOver(isOpen ? store.getState().selectedAliInquirer : null),
      [store],
    ),
  };
}
