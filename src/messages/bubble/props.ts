import type {ChatId, ChatMessage, ChatMessageType, ChatMode, MessageListRef} from '@/state/chat/types';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {MobileNavigation} from '@/navigation/navigate';

/** What the chat window hands to every message. An absent flag counts as off. */
export interface ChatMessageBubbleProps {
  message: ChatMessage;
  /** Where the message is from. An answer that is being written reads its text there: a piece of it draws nothing else. */
  source?: MessageSource;
  /** The chat that the window shows; serves where the message itself names none. */
  conversationId?: ChatId;
  /** The message's place in `messageList`. */
  messageIndex?: number;
  /** The displayed messages, newest first. */
  messageList?: readonly ChatMessage[];
  /** The message is the newest one. */
  isLast?: boolean;
  isSending?: boolean;
  isVerySmallScreen?: boolean;
  scrollViewRef?: MessageListRef;
  /** Changes the window's messages, oldest first. */
  onSetMessages?: (update: (messages: ChatMessage[]) => ChatMessage[]) => void;
  /** The id of the message that is deleted together with this one, or "-1". */
  onFindPairMessageIds?: (id: string, type: ChatMessageType) => string;
  isInViewport?: boolean;
  onLayout?: (place: {y: number; height: number}) => void;
  /** The list shows its newest end; set for the newest message only. */
  isAtBottom?: boolean;
  /** Lets the user choose the inquirer that the chat is linked to. */
  handleLinkInquirer?: () => void;
  /** The phone's navigator; absent where there is none. */
  mobileNavigation?: MobileNavigation | null;
  mode?: ChatMode;
  /** Drawn for a picture: content only, nothing to press. */
  exportMode?: boolean;
}
