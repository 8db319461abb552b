import {useMemo} from 'react';
import {isSameId} from '@/core/ids';
import {showToast} from '@/core/toast';
import {useLatestWish} from '@/navigation/useLatestWish';
import {getOneTalkLoginState} from '@/onetalk/loginState';
import {addToComposer, writeInChat} from '@/state/chat/composerDrafts';
import {createInquirerConversation} from '@/state/workspace/chats/conversationRequests';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import type {SelectedInquirer} from '@/state/workspace/inquiries/types';
import type {Conversation} from '@/state/workspace/types';
import {useOneAtATime} from '@/ui/useOneAtATime';

/**
 * Selects the assistant's chat about the open inquirer, writes a text into its composer, and calls `open`.
 * Without a text the composer keeps what was begun there.
 */
export type JumpToChat = (text: string, open: () => void) => void;

/** The chat is created where there is none yet. Further jumps are ignored meanwhile, or there would be two. */
export function useInquirerChat(): [jump: JumpToChat, isJumping: boolean] {
  const store = useWorkspaceStore();
  const noteWish = useLatestWish(useNavigationContext(workspace => workspace.selectedAliInquirer?.id));
  const [isJumping, runAlone] = useOneAtATime();

  const jump = useMemo<JumpToChat>(() => {
    const findChat = ({backend_inquirer_id: id}: SelectedInquirer) =>
      store.getState().conversations.find(chat => isSameId(chat.inquirer_id, id));

    async function findOrCreateChat(inquirer: SelectedInquirer): Promise<Conversation> {
      const held = findChat(inquirer);
      if (held) return held;
      // A second chat would take the inquirer from the first, which an older list may not have yet.
      await store.getState().refreshConversations(false);
      if (store.getState().conversationsPhase !== 'read') throw new Error('The chats could not be read');
      const added = findChat(inquirer);
      if (added) return added;

      const {status, data, error} = await createInquirerConversation({
        ali_inquirer_id: inquirer.ali_inquirer_id,
        name: `关于 ${inquirer.inquirer_name}`,
        owner_ali_id: getOneTalkLoginState().id,
      });
      const created = status === 200 || status === 201 ? data?.data : undefined;
      // It may be there also when nobody said so.
      await store.getState().refreshConversations(false);
      const listed = findChat(inquirer);
      if (listed) return listed;
      if (!created) throw new Error(error ?? `No chat came with the status ${status}`);
      return {...created, inquirer_id: Number(inquirer.backend_inquirer_id)};
    }

    async function handleJumpToChat(text: string, open: () => void) {
      if (!store.getState().selectedAliInquirer) return showToast('请先选择一个询盘人', 'error');
      const isWished = noteWish();

      try {
        await store.getState().identifyAliInquirer();
        const inquirer = store.getState().selectedAliInquirer;
        if (!isWished() || !inquirer) return;
        if (!inquirer.backend_inquirer_id) return showToast('暂时无法确认该询盘人，请稍后重试', 'error');
        const chat = await findOrCreateChat(inquirer);
        if (!isWished()) return;
        store.getState().onConversationSelect(chat);
        if (text) addToComposer(chat.id, {text});
        else writeInChat(chat.id);
        open();
      } catch (error) {
        console.error('创建会话失败:', error);
        showToast('创建会话失败', 'error');
      }
    }

    return (text, open) => void runAlone(() => handleJumpToChat(text, open));
  }, [runAlone, store, noteWish]);
  return [jump, isJumping];
}
