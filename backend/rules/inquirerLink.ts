import type {Conversation, Inquirer} from '../data/records.ts';
import type {Owned} from '../data/rows.ts';
import type {State} from '../data/state.ts';

/** One chat at most holds an inquirer. Gives the chat that loses him. */
export function linkInquirer(
  state: State,
  chat: Conversation,
  inquirer: Owned<Inquirer>,
): Conversation | undefined {
  const previous = state.chats
    .group(chat.user_id)
    .find(other => other !== chat && other.inquirer_id === inquirer.id);
  if (previous) unlinkInquirer(previous);
  chat.inquirer_id = inquirer.id;
  chat.ali_inquirer_id = inquirer.ali_inquirer_id;
  copyBuyerData(inquirer, chat);
  return previous;
}

function copyBuyerData(inquirer: Inquirer, chat: Conversation): void {
  chat.inquirer_name = inquirer.inquirer_name;
  chat.inquirer_company_name = inquirer.company;
  chat.inquirer_country = inquirer.country;
  chat.inquirer_email = inquirer.email;
}

/** What is learnt of a buyer later also reaches the chat about him. */
export function updateLinkedChat(state: State, inquirer: Owned<Inquirer>): void {
  const chat = state.chats.group(inquirer.user_id).find(other => other.inquirer_id === inquirer.id);
  if (chat) copyBuyerData(inquirer, chat);
}

export function unlinkInquirer(chat: Conversation): void {
  delete chat.inquirer_id;
  delete chat.inquirer_name;
  delete chat.inquirer_company_name;
  delete chat.inquirer_country;
  delete chat.inquirer_email;
  delete chat.inquirer_phone;
  delete chat.inquirer_position;
  chat.ali_inquirer_id = null;
}
