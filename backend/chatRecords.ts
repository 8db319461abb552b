import type {ChatMessage, Conversation} from './records.ts';

const PREVIEW_CHARACTERS = 80;

/** The beginning of a markdown text without its markup, for lists. */
export function plainPreview(markdown: string): string {
  return markdown
    .replace(/```[\s\S]*?```/g, ' ')
    .replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/^\s*(#+|[-*>]|\d+\.|\|)\s*/gm, '')
    .replace(/[*_`|]/g, '')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, PREVIEW_CHARACTERS);
}

/** Lets the chat list show this message as the chat's newest. */
export function noteLatestMessage(chat: Conversation, message: ChatMessage): void {
  const open = message.interrupts.findLast(interrupt => !interrupt.resume_value);
  const preview = plainPreview(message.message || open?.message || '');
  if (preview) chat.latest_message = preview;
  chat.last_message_created_at = message.created_at;
}
