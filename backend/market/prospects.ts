import type {Conversation, ProspectCompany} from '../data/records.ts';
import type {State} from '../data/state.ts';
import {serverTime} from '../data/time.ts';
import {analyse, makeCompany} from './companies.ts';
import {COUNTRIES, findCountry, type Country} from './countries.ts';
import type {Product} from './products.ts';
import {Random} from './random.ts';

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
  const company = insertProspect(state, chat, found, cardId, now);
  linkToChat(company, chat, {blocks: analyse(company, country, product)});
  return company;
}

/** Looks up a company by its name and puts it among the user's prospects. */
export function storeNamedProspect(
  state: State,
  chat: Conversation,
  name: string,
  product: Product,
  now: number,
): ProspectCompany {
  const random = new Random(name);
  const place = (name === chat.inquirer_company_name && chat.inquirer_country) || name;
  const country = findCountry(place) ?? random.pick(COUNTRIES);
  return insertProspect(state, chat, makeCompany(random, country, product, now, name), undefined, now);
}

function insertProspect(
  state: State,
  chat: Conversation,
  found: ReturnType<typeof makeCompany>,
  cardId: number | undefined,
  now: number,
): ProspectCompany {
  chat.prospect_company_count += 1;
  return state.companies.insert({
    ...found,
    user_id: chat.user_id,
    created_at: serverTime(now),
    chat_card_ids: cardId === undefined ? [] : [cardId],
  });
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
