import {useCallback} from 'react';
import {useChatContext} from '@/state/chat/ChatContext';
import type {ChatId, ChatMessage, InterruptPayload, MessageId} from '@/state/chat/types';
import {MessageSelections} from '../MessageSelections';

interface MessagePromptProps {
  messageId: MessageId;
  /** The message's own chat, or the one that is shown. */
  chatId: ChatId | undefined;
  /** Place of the question in the message's `interrupts`. */
  position: number;
  payload: InterruptPayload;
}

/** A question of one message, connected to the chat's list of messages. */
export function MessagePrompt({messageId, chatId = 0, position, payload}: MessagePromptProps) {
  const changeMessages = useChatContext(chat => chat.setMessages);
  const setMessages = useCallback(
    (update: (messages: ChatMessage[]) => ChatMessage[]) => changeMessages(chatId, update),
    [changeMessages, chatId],
  );
  return (
    <MessageSelections
      index={position}
      message_id={Number(messageId)}
      chat_id={Number(chatId)}
      payload={payload}
      setMessages={setMessages}
    />
  );
}
