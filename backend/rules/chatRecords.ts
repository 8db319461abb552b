import type {ChatMessage, Conversation, Interrupt} from '../data/records.ts';
import type {State} from '../data/state.ts';

const PREVIEW_CHARACTERS = 80;

/** The beginning of a markdown text without its markup, for lists. */
function plainPreview(markdown: string): string {
  return markdown
    .replace(/```[\s\S]*?```|\$\$[\s\S]*?\$\$/g, ' ')
    .replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/^\s*(#+|[-*] \[[ x]\]|[-*>]|\d+\.|\|)\s*/gm, '')
    .replace(/[*_`|]/g, '')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, PREVIEW_CHARACTERS);
}

/** The question back to the user that still waits for a reply. */
export const findOpenInterrupt = ({interrupts}: ChatMessage): Interrupt | undefined =>
  interrupts.filter(interrupt => interrupt !== null).findLast(interrupt => !interrupt.resume_value);

/** Lets the chat list show this message as the chat's newest. */
export function noteLatestMessage(chat: Conversation, message: ChatMessage): void {
  const open = findOpenInterrupt(message);
  const preview = plainPreview(message.message || open?.message || '');
  if (preview) chat.latest_message = preview;
  chat.last_message_created_at = message.created_at;
}

/** Files and companies show the names of their chats. */
export function renameChat(state: State, chat: Conversation, name: string): void {
  chat.name = name;
  for (const file of state.files.all()) if (file.chat_id === chat.id) file.chat_name = name;
  for (const company of state.companies.group(chat.user_id)) {
    for (const link of company.chats) if (link.chat_id === chat.id) link.chat.name = name;
  }
}

/** The chat's files and companies stay with the user. */
export function deleteChat(state: State, chat: Conversation): void {
  state.messages.deleteGroup(chat.id);
  for (const company of state.companies.group(chat.user_id)) {
    company.chats = company.chats.filter(link => link.chat_id !== chat.id);
  }
  state.favoriteGroups.deleteWhere(row => row.chat_id === chat.id);
  state.sharings.deleteWhere(row => row.chat_id === chat.id);
  state.chats.delete(chat.id);
}
