import {useEffect} from 'react';
import {isSameId} from '@/core/ids';
import {useToast} from '@/core/toast';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useChatContext} from '@/state/chat/ChatProvider';
import {useWriteComposerText} from '@/state/chat/useComposerText';
import {mergeComposerQuotes} from '@/state/chat/composerQuotes';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';

/** Opens the chats that other screens ask for, with what they want in the composer. */
export function useComposerIntents(isActive: boolean): void {
  const version = useChatContext(chat => chat.composerIntentVersion);
  const consumeIntent = useChatContext(chat => chat.consumePendingComposerIntent);
  const setComposerQuotes = useChatContext(chat => chat.setComposerQuotes);
  const setWaitingPrompt = useChatContext(chat => chat.setWaitingPrompt);
  const conversations = useNavigationContext(workspace => workspace.conversations);
  const selectById = useNavigationContext(workspace => workspace.handlerSelectConversationById);
  const handleNewChat = useNavigationContext(workspace => workspace.handleNewChat);
  const writeComposerText = useWriteComposerText();
  const {showWarning} = useToast();

  useEffect(() => {
    // Rises with every request, the first one included.
    const intent = isActive && version > 0 ? consumeIntent() : undefined;
    if (!intent) return;
    const {targetConversationId: target, forceNewChat, quotes, presetChatInput, sendsPreset} = intent;
    const isKnown = isCreatedChat(target) && conversations.some(({id}) => isSameId(id, target));
    if (isKnown && !forceNewChat) {
      selectById(target);
    } else {
      void handleNewChat();
      if (!forceNewChat) showWarning('未找到对应会话，已打开新对话');
    }
    // After the switch, which may empty the composer, and before anything else can happen.
    queueMicrotask(() => {
      setComposerQuotes(held => mergeComposerQuotes(held, quotes));
      if (sendsPreset && isKnown) setWaitingPrompt(presetChatInput);
      else if (presetChatInput !== undefined) writeComposerText(presetChatInput);
    });
  }, [
    isActive,
    version,
    conversations,
    consumeIntent,
    handleNewChat,
    selectById,
    setComposerQuotes,
    setWaitingPrompt,
    showWarning,
    writeComposerText,
  ]);

  // A chat that has no composer, such as a colleague's, must not leave its question to the next one.
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const isWaiting = useChatContext(chat => chat.waitingPrompt !== undefined);
  useEffect(
    () => (isWaiting ? () => setWaitingPrompt(undefined) : undefined),
    [chatId, isWaiting, setWaitingPrompt],
  );
}
