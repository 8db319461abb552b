import {useEffect} from 'react';
import {isSameId} from '@/core/ids';
import {useToast} from '@/core/toast';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {useChatContext, useChatStore} from '@/state/chat/ChatProvider';
import {addToComposer, fetchToComposer, writeInChat} from '@/state/chat/composerDrafts';
import {isCreatedChat, NEW_CHAT} from '@/state/chat/messages/messageRecords';
import {useStopPicking} from '../selection/useStopPicking';

/** Opens the chats that other screens ask for, with what they want in the composer. */
export function useComposerIntents(): void {
  const version = useChatContext(chat => chat.composerIntentVersion);
  const consumeIntent = useChatContext(chat => chat.consumePendingComposerIntent);
  const setWaitingPrompt = useChatContext(chat => chat.setWaitingPrompt);
  const stopPicking = useStopPicking();
  const workspace = useWorkspaceStore();
  const selectById = useNavigationContext(workspace => workspace.handlerSelectConversationById);
  const handleNewChat = useNavigationContext(workspace => workspace.handleNewChat);
  const {showWarning} = useToast();

  useEffect(() => {
    // Rises with every request, the first one included.
    let intent = version > 0 ? consumeIntent() : undefined;
    for (; intent; intent = consumeIntent()) {
      const {targetConversationId: target, forceNewChat, quotes, files, presetChatInput: text} = intent;
      const {conversations, setIsFavoriteMode} = workspace.getState();
      // Where a favourite is read or messages are picked, there is no composer.
      setIsFavoriteMode(false);
      stopPicking();
      const isKnown = isCreatedChat(target) && conversations.some(({id}) => isSameId(id, target));
      const isSent = Boolean(intent.sendsPreset && isKnown);
      const opensKnown = isKnown && !forceNewChat;
      const next = opensKnown ? target : NEW_CHAT;
      intent.onFound?.(next);
      const put = intent.isAskedAgain ? fetchToComposer : addToComposer;
      put(next, {quotes, isSelection: intent.isSelection, files, text: isSent ? undefined : text});
      if (intent.isAskedAgain) writeInChat(next);
      if (opensKnown) {
        selectById(target);
      } else {
        void handleNewChat();
        if (!forceNewChat) showWarning('未找到对应会话，已打开新对话');
      }
      // After the switch: a question that waits is dropped when another chat is opened, also by the next request.
      const isOpen = () => isSameId(workspace.getState().selectedConversationId, next);
      if (isSent) queueMicrotask(() => isOpen() && setWaitingPrompt(text));
    }
  }, [
    version,
    workspace,
    consumeIntent,
    handleNewChat,
    selectById,
    setWaitingPrompt,
    showWarning,
    stopPicking,
  ]);

  // What still waits when its chat is left must not go to the next one. It stands in its own composer then.
  const store = useChatStore();
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const isWaiting = useChatContext(chat => chat.waitingPrompt !== undefined);
  useEffect(() => {
    if (!isWaiting) return undefined;
    const {ownUserId} = workspace.getState();
    return () => {
      const {waitingPrompt: text} = store.getState();
      if (text === undefined) return;
      setWaitingPrompt(undefined);
      // Where another user has signed in, the composers are his by now.
      if (workspace.getState().ownUserId === ownUserId) addToComposer(chatId, {text});
    };
  }, [chatId, isWaiting, setWaitingPrompt, store, workspace]);
}
