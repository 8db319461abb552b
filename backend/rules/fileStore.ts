import type {Conversation, FileItem} from '../data/records.ts';
import type {State} from '../data/state.ts';
import {serverTime} from '../data/time.ts';

/** "Nordwind Armaturen GmbH 背调报告" → "nordwind-armaturen-gmbh": addresses stay readable. */
const latinSlug = (name: string) =>
  name
    .toLowerCase()
    .match(/[a-z0-9]+/g)
    ?.join('-') ?? '';

type StoredFile = Omit<FileItem, 'url'>;

const chatNames = (chat: Conversation) => ({
  chat_id: chat.id,
  chat_name: chat.name,
  inquirer_name: chat.inquirer_name,
  company_name: chat.company_name,
});

/**
 * Writes a report into object storage and into the chat's files. One that the chat has by this name already is written
 * anew, under its key.
 */
export function storeReport(
  state: State,
  chat: Conversation,
  name: string,
  markdown: string,
  at = Date.now(),
): StoredFile {
  const file_name = `${name}.md`;
  const held = state.files.find(file => file.chat_id === chat.id && file.meta.file_name === file_name);
  const slug = latinSlug(name) || 'report';
  const key = held?.key ?? `${chat.user_id}/${chat.id}/${slug}-${state.nextNumber()}.md`;
  state.objects.set(`files/${key}`, {
    bytes: new TextEncoder().encode(markdown),
    type: 'text/markdown; charset=utf-8',
    owner: chat.user_id,
  });
  const time = serverTime(at);
  if (held) return Object.assign(held, {updated_at: time});
  chat.report_count += 1;
  return state.files.insert({
    ...chatNames(chat),
    user_id: chat.user_id,
    key,
    created_at: time,
    updated_at: time,
    meta: {file_name},
  });
}

export function storeTradeFile(
  state: State,
  chat: Conversation,
  name: string,
  tradeFileId: number,
  at = Date.now(),
): StoredFile {
  const time = serverTime(at);
  return state.files.insert({
    ...chatNames(chat),
    user_id: chat.user_id,
    created_at: time,
    updated_at: time,
    meta: {file_name: `${name.replace(/\.$/, '')}.tendata`, type: 'tendata', tendata_id: tradeFileId},
  });
}

export function readReport(state: State, key: string): string | undefined {
  const stored = state.objects.get(`files/${key}`);
  return stored && new TextDecoder().decode(stored.bytes);
}
