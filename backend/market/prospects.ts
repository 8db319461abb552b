import type {Conversation, ProspectCompany} from '../records.ts';
import type {State} from '../state.ts';
import {serverTime} from '../time.ts';
import {analyse, makeCompany} from './companies.ts';
import type {Country} from './countries.ts';
import type {Product} from './products.ts';
import type {Random} from './random.ts';

/** Finds a company that the user does not know yet and puts it among his prospects. */
export function storeProspect(
  state: State,
  chat: Conversation,
  random: Random,
  country: Country,
  product: Product,
  cardId: number | undefined,
  now: number,
): ProspectCompany {
  let found = makeCompany(random, country, product, now);
  const known = new Set(state.companies.group(chat.user_id).map(company => company.display_name));
  for (let tries = 0; tries < 40 && known.has(found.display_name); tries++) {
    found = makeCompany(random, country, product, now);
  }
  const company = state.companies.insert({
    ...found,
    user_id: chat.user_id,
    created_at: serverTime(now),
    chat_card_ids: cardId === undefined ? [] : [cardId],
  });
  chat.prospect_company_count += 1;
  linkToChat(company, chat, {blocks: analyse(company, country, product)});
  return company;
}

/** Shows the chat at the company, with what the assistant found out there. */
export function linkToChat(
  company: ProspectCompany,
  chat: Conversation,
  additional_info: ProspectCompany['chats'][number]['additional_info'],
): ProspectCompany['chats'][number] {
  const known = company.chats.find(row => row.chat_id === chat.id);
  if (known) return known;
  const {id, name, created_at} = chat;
  const link = {chat_id: id, chat: {id, name, created_at}, files: [], additional_info};
  company.chats.push(link);
  return link;
}
