import {use, useEffect, useLayoutEffect, useRef, useState} from 'react';
import {useStore} from 'zustand';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {useChatContext} from '@/state/chat/ChatProvider';
import {useIsEmptyChat} from '@/state/chat/messages/useChatMessages';
import {askedSelections} from '@/state/customers/askedSelections';
import {CustomerContext, useCustomerContext} from '@/state/customers/CustomerProvider';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {chatCardIdOf} from '../openChat';
import {createChatPanel, type PanelSurroundings} from './chatPanel';

/** The side panel of a chat window, for as long as the window stands. */
export function useChatPanel(
  given: Pick<PanelSurroundings, 'chatId' | 'source' | 'opensByItself'>,
  coversChat = false,
) {
  const {chatId, source} = given;
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);
  const customers = use(CustomerContext);
  async function isCompanyGone(companyId: number) {
    if (await refreshSpecificCompany(companyId)) return false;
    return customers?.getState().missingPhases[companyId] === 'read';
  }
  const around = {
    ...given,
    chatCardId: useNavigationContext(workspace =>
      chatId === undefined ? undefined : chatCardIdOf(workspace),
    ),
    companies: useCustomerContext(customers => customers.companies),
    isCompanyGone,
    isTicking() {
      const ids = customers?.getState().selectedCompanyIds ?? [];
      return ids.length > 0 && !askedSelections.has(ids);
    },
  };
  const [panel] = useState(() => createChatPanel(around));

  // The composer that something is written into must not stay covered.
  const intentVersion = useChatContext(chat => chat.composerIntentVersion);
  const seenVersion = useRef(intentVersion);
  useLayoutEffect(() => {
    if (seenVersion.current === intentVersion) return;
    seenVersion.current = intentVersion;
    if (coversChat) panel.store.getState().closePanel();
  }, [intentVersion, panel, coversChat]);

  // Before the paint, so that no frame shows one chat's tabs beside another.
  useLayoutEffect(() => panel.follow(around));
  const workspace = useWorkspaceStore();
  useLayoutEffect(
    () => panel.enter(chatId, workspace.getState().creatingNewChat),
    [chatId, panel, workspace],
  );
  useEffect(() => panel.listen(), [panel]);
  useEffect(() => source.subscribe(panel.followReports), [panel, source]);
  // An answer may have gone on while he was on another page. The first list of a chat is told to nobody, and may come
  // behind the restored tabs.
  const isEmpty = useIsEmptyChat(source);
  useLayoutEffect(() => {
    if (!isEmpty) panel.followReports();
  }, [panel, isEmpty]);

  const isOpen = useStore(panel.store, ({isOpen: now}) => now);
  useEffect(() => {
    if (!isOpen) return undefined;
    emitCrossPlatformEvent('chat:sidePanelMoved', {isOpen: true});
    return () => emitCrossPlatformEvent('chat:sidePanelMoved', {isOpen: false});
  }, [isOpen]);

  const setIsReportShown = useChatContext(chat => chat.setReportPreviewVisable);
  const setShownMid = useChatContext(chat => chat.setReportPreviewMid);
  useEffect(
    () =>
      panel.store.subscribe(({isOpen, tabs, activeKey}) => {
        const tab = isOpen ? tabs.find(({key}) => key === activeKey) : undefined;
        setIsReportShown(tab?.kind === 'report');
        setShownMid((tab?.kind === 'report' && tab.messageId) || null);
      }),
    [panel, setIsReportShown, setShownMid],
  );
  return panel;
}
