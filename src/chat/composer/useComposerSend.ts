import {useCallback, useEffect, useRef, useState} from 'react';
import {serverNow} from '@/core/serverClock';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {useChatContext} from '@/state/chat/ChatProvider';
import {noteChatsOwner, unsentQuestions} from '@/state/chat/chatStore';
import {moveNewChatDraft} from '@/state/chat/composerDrafts';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import type {ChatMessage, Question} from '@/state/chat/types';
import {startConversation} from '@/state/workspace/chats/startConversation';
import type {ComposerStreamRequest} from './useComposerStreams';

const CREATING_CHAT_MS = 1500;

/** The user may have left one on its way to its chat, and have come back to another. */
let composersInNewChat = 0;

const isPlaceholder = ({id}: Conversation) => !isCreatedChat(id);

const without = (question: ChatMessage) => (messages: ChatMessage[]) =>
  messages.filter(({id}) => id !== question.id);

type ComposerSendOptions = {
  onSetMessages: (update: (messages: ChatMessage[]) => ChatMessage[]) => void;
  startComposerStream: (request: ComposerStreamRequest) => void;
};

/** Shows a question at once, creates its chat where there is none yet, and starts the answer. */
export function useComposerSend({onSetMessages, startComposerStream}: ComposerSendOptions) {
  const session = useAuthContext(auth => auth.authData);
  const setMessages = useChatContext(chat => chat.setMessages);
  const selectedId = useNavigationContext(workspace => workspace.selectedConversationId);
  const placeholderName = useNavigationContext(
    workspace => workspace.conversations.find(isPlaceholder)?.name,
  );
  const setConversations = useNavigationContext(workspace => workspace.setConversations);
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  const setCreatingNewChat = useNavigationContext(workspace => workspace.setCreatingNewChat);
  const onConversationSelect = useNavigationContext(workspace => workspace.onConversationSelect);
  const tellLastMessage = useNavigationContext(workspace => workspace.onRefreshConversationLastMessage);

  const [isCreating, setIsCreating] = useState(false);
  const isCreatingNow = useRef(false);
  const isInNewChat = useRef(false);
  useEffect(() => {
    if (isCreatedChat(selectedId)) return;
    isInNewChat.current = true;
    composersInNewChat += 1;
    return () => {
      isInNewChat.current = false;
      composersInNewChat -= 1;
    };
  }, [selectedId]);

  /** Moves the question into its new chat and goes there, unless the user has gone elsewhere meanwhile. */
  const openChat = useCallback(
    (chat: Conversation, question: ChatMessage) => {
      setMessages(chat.id, [{...question, isFirst: true}]);
      // What stands before his eyes must not go where he doesn't.
      if (isInNewChat.current || composersInNewChat === 0) moveNewChatDraft(chat.id);
      setConversations(rows => [
        ...rows.filter(isPlaceholder),
        chat,
        ...rows.filter(row => !isPlaceholder(row) && row.id !== chat.id),
      ]);
      if (isInNewChat.current) {
        setCreatingNewChat(true);
        setTimeout(() => setCreatingNewChat(false), CREATING_CHAT_MS);
        onConversationSelect(chat);
      }
      setMessages(selectedId, without(question));
    },
    [onConversationSelect, selectedId, setConversations, setCreatingNewChat, setMessages],
  );

  const sendQuestion = useCallback(
    async ({text, quotes, files, added}: Question) => {
      if (isCreatingNow.current) return;
      const waitingMessageId = String(Date.now());
      const question: ChatMessage = {
        id: waitingMessageId,
        type: 'USER',
        message: text,
        created_at: new Date(serverNow()).toISOString(),
        waiting: true,
        files,
        ...(quotes.length > 0 && {quotes}),
      };
      onSetMessages(messages => [...messages, question]);
      const parts = {quotes, files, added};
      const asked = {text, ...parts, askedAt: question.created_at};
      const forgetAsked = unsentQuestions.noteAsked(selectedId, asked);

      let chatId = selectedId;
      if (!isCreatedChat(selectedId)) {
        isCreatingNow.current = true;
        setIsCreating(true);
        const isSameUser = noteChatsOwner();
        const chat = await startConversation({name: placeholderName ?? ''}, session);
        isCreatingNow.current = false;
        setIsCreating(false);
        if (!isSameUser()) return;
        if (!chat) {
          setMessages(selectedId, without(question));
          unsentQuestions.add(selectedId, asked, '创建会话失败');
          forgetAsked();
          return;
        }
        openChat(chat, question);
        chatId = chat.id;
      }
      const isFirstQuestion = chatId !== selectedId;
      startComposerStream({message: text, chatId, waitingMessageId, isFirstQuestion, ...parts});
      // From here on the stream looks after it.
      forgetAsked();
      tellLastMessage(chatId, text, false);
      // Beside the stream: with many chats the list takes longer than the first words of the answer.
      if (isFirstQuestion) void refreshConversations(false);
    },
    [
      onSetMessages,
      openChat,
      placeholderName,
      refreshConversations,
      selectedId,
      session,
      setMessages,
      startComposerStream,
      tellLastMessage,
    ],
  );

  return {sendQuestion, isCreating};
}
