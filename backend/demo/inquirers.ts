import {playInPast} from '../answer/playInPast.ts';
import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {serverTime} from '../data/time.ts';
import {renameChat} from '../rules/chatRecords.ts';
import {linkInquirer} from '../rules/inquirerLink.ts';
import {DEMO_CONVERSATIONS, SELLER} from './inbox.ts';

const WITH_CHAT = 3;

/** The mirrored inbox; the assistant has helped to answer the newest buyers. */
export function seedInquirers(state: State, user: User): void {
  DEMO_CONVERSATIONS.forEach((buyer, at) => {
    const inquirer = state.inquirers.insert({
      user_id: user.user_id,
      ali_inquirer_id: buyer.cid,
      owner_ali_id: SELLER.id,
      inquirer_name: buyer.name,
      company: buyer.company,
      country: buyer.country,
      email: buyer.email,
      tags: buyer.tags,
      // What an earlier seller wrote is still to be fetched from the page.
      fully_sync: !buyer.transferred,
      registered_at: buyer.registered,
      activity_90_days: buyer.activity,
      last_message: {content: buyer.lines.at(-1)?.stored.content ?? ''},
    });
    for (const {id, type, name, time, stored} of buyer.lines) {
      state.inquirerMessages.insert({
        inquirer_id: inquirer.id,
        ali_message_id: id,
        type,
        name,
        timestamp: String(time),
        ...stored,
      });
    }
    if (at >= WITH_CHAT) return;
    const chat = state.chats.insert({user_id: user.user_id, created_at: serverTime(buyer.endedAt)});
    linkInquirer(state, chat, inquirer);
    const question = `帮我回复 ${buyer.name} 的询盘，他问的是${buyer.product}`;
    playInPast(state, user, chat, {question, at: buyer.endedAt});
    renameChat(state, chat, `${buyer.name} 询盘`);
  });
}
