import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {filledText, list, number, object} from '../web/fields.ts';
import {refuse} from '../web/refusal.ts';
import {mayRead} from './access.ts';

/** Messages of one chat picked under a name, to keep or to share. */
export const messageSelection = object({name: filledText, message_ids: list(number), chat_id: number});

/** The picked messages in the order of the chat; all must stand in it, and the user must be able to read it. */
export function chatMessageIds(
  state: State,
  user: User,
  {chat_id, message_ids}: {chat_id: number; message_ids: number[]},
): number[] {
  const chat = state.chats.get(chat_id);
  if (!chat || !mayRead(state, user, chat)) return refuse(404, '对话不存在');
  const wanted = new Set(message_ids);
  const found = state.messages.group(chat_id).filter(message => wanted.has(message.id));
  if (found.length === 0 || found.length < wanted.size) return refuse(400, '所选消息不存在');
  return found.map(message => message.id);
}
