import {useCallback, useRef, useState} from 'react';
import type {Inquirer} from '@/api/inquirers';
import {isPureWeb} from '@/core/platform';
import {showToast} from '@/core/toast';
import {triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import {getOneTalkLoginState} from '@/onetalk/loginState';
import {useChatContext} from '@/state/chat/ChatProvider';
import type {ChatMessage} from '@/state/chat/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {useOneAtATime} from '@/ui/useOneAtATime';

const PHONE_LOG = {
  list: 'Failed to load inquirers for linking:',
  link: 'Failed to link inquirer:',
  unlink: 'Failed to unlink inquirer:',
};
const WIDE_LOG = {
  list: 'Failed to load inquirers for linking (desktop):',
  link: 'Failed to link inquirer (desktop):',
  unlink: 'Failed to unlink inquirer (desktop):',
};

/** How the notice of a change reaches the chat: put behind its messages, or read with them from the server. */
type LinkEnding = 'append' | 'reload';

export interface InquirerLink {
  /** The inquirers are being read, or a link is being made or undone. */
  linkInquirerLoading: boolean;
  /** Those that are there can be chosen while more are on their way. */
  isListing: boolean;
  isChooserOpen: boolean;
  inquirers: readonly Inquirer[];
  /** Reads them again: those whom the inbox has listed meanwhile are among them. */
  listAgain(): Promise<unknown>;
  /** Keeps its identity, so that rows can be memoised over it. */
  openLinkInquirerDialog(): void;
  closeChooser(): void;
  link(inquirer: Inquirer): void;
  unlink(): void;
}

/** Links the open chat to an inquirer of the user's choice, and undoes that. Draw `InquirerChooser` with it. */
export function useInquirerLink(ending: LinkEnding): InquirerLink {
  const log = useIsCompact() ? PHONE_LOG : WIDE_LOG;
  const getAllInquirer = useNavigationContext(workspace => workspace.getAllInquirer);
  const handleLinkInquirer = useNavigationContext(workspace => workspace.handleLinkInquirer);
  const handleUnlinkInquirer = useNavigationContext(workspace => workspace.handleUnlinkInquirer);
  const showNotice = useShowNotice(ending);
  const [isChooserOpen, setIsChooserOpen] = useState(false);
  const [inquirers, setInquirers] = useState<readonly Inquirer[]>([]);
  const [isListing, setIsListing] = useState(false);
  const [isChanging, run] = useOneAtATime();
  // Counts openings and closings: a list belongs to the opening that asked for it.
  const opening = useRef(0);

  const closeChooser = useCallback(() => {
    opening.current += 1;
    setIsListing(false);
    setIsChooserOpen(false);
  }, []);

  const listAgain = useCallback(() => {
    const own = opening.current;
    return getAllInquirer(listed => {
      const isWanted = own === opening.current;
      // They come page by page, each time anew.
      if (isWanted) setInquirers(held => (listed.length < held.length ? held : listed));
      return isWanted;
    });
  }, [getAllInquirer]);

  const openLinkInquirerDialog = useCallback(async () => {
    if (isPureWeb()) return showToast('网页端暂不支持阿里TM相关功能，若需要使用请下载APP', 'warning');
    if (!getOneTalkLoginState().isLoggedIn) {
      console.log('未登录，触发OneTalkShowWebView事件');
      return triggerOneTalkShowWebViewEvent();
    }
    const own = ++opening.current;
    setIsChooserOpen(true);
    setIsListing(true);
    try {
      setInquirers([]);
      await listAgain();
      if (own === opening.current) setIsListing(false);
    } catch (error) {
      console.error(log.list, error);
      if (own !== opening.current) return;
      showToast('加载询盘人列表失败', 'error');
      closeChooser();
    }
  }, [closeChooser, listAgain, log]);

  async function change(request: () => Promise<ChatMessage | undefined>, logLine: string, failure: string) {
    const own = opening.current;
    try {
      const notice = await request();
      if (notice) await showNotice(notice);
      if (own === opening.current) closeChooser();
    } catch (error) {
      console.error(logLine, error);
      showToast(failure, 'error');
    }
  }

  return {
    linkInquirerLoading: isListing || isChanging,
    isListing,
    isChooserOpen,
    inquirers,
    listAgain,
    openLinkInquirerDialog,
    closeChooser,
    link: inquirer =>
      void run(() => change(() => handleLinkInquirer(inquirer), log.link, '关联失败，请稍后重试')),
    unlink: () => void run(() => change(handleUnlinkInquirer, log.unlink, '取消关联失败')),
  };
}

function useShowNotice(ending: LinkEnding): (notice: ChatMessage) => Promise<void> {
  const setMessages = useChatContext(chat => chat.setMessages);
  const reload = useChatContext(chat => chat.refreshMessagesFromServer);

  // Under the notice's own chat: a link made from the new chat has just created it.
  return async notice => {
    const chatId = notice.chat_id;
    if (chatId === undefined) return;
    const append = () =>
      setMessages(chatId, held => (held.some(({id}) => id === notice.id) ? held : [...held, notice]));
    // The change is made by now, so a failed reload is no failed link.
    if (ending === 'reload') await reload(chatId).catch(append);
    else append();
  };
}
