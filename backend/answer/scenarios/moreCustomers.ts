import type {ChatCard} from '../../data/records.ts';
import {serverTime} from '../../data/time.ts';
import {countryOf} from '../../market/companies.ts';
import {findProduct} from '../../market/products.ts';
import {storeProspect} from '../../market/prospects.ts';
import {Random} from '../../market/random.ts';
import {charge, say, send, USES, work} from '../parts.ts';
import type {AnswerSteps, Turn} from '../turn.ts';
import {findCustomers} from './findCustomers.ts';

const SEARCH_POINTS = 10;

/** The prospect list of the chat that the question names, else its last one. */
function wantedList({state, chat, question}: Turn): Pick<ChatCard, 'title'> & {id?: number} {
  const lists = state.messages
    .group(chat.id)
    .flatMap(({actions}) => actions)
    .filter(action => action.startsWith('{'))
    .flatMap(action => (JSON.parse(action) as {card?: ChatCard}).card ?? []);
  return (
    lists.findLast(({title}) => question.includes(title)) ?? {
      id: chat.chat_card_id,
      title: chat.chat_card_title ?? chat.name,
    }
  );
}

/** Goes on with a prospect list of the chat; without one it begins a list. */
export function* moreCustomers(turn: Turn): AnswerSteps {
  const {state, chat, user} = turn;
  const {id, title} = wantedList(turn);
  const listed = state.companies
    .group(user.user_id)
    .filter(company => id !== undefined && company.chat_card_ids.includes(id));
  const [known] = listed;
  if (id === undefined || !known || !turn.maySearchProspects) return yield* findCustomers(turn);

  const random = new Random(`${chat.id}-${turn.answer.id}`);
  const [country, product] = [countryOf(known), findProduct(title)];
  yield* work(turn, '搜索更多客户', `沿用条件：${country.name} · ${product.name}`, '正在排除已找到的公司');
  const count = random.between(5, 9);
  for (let found = 0; found < count; found++) {
    storeProspect(state, chat, random, country, product, id, turn.now());
  }
  const time = serverTime(turn.now());
  const card = {id, user_id: user.user_id, title, type: 'company', status: '已完成'};
  yield* send({type: 'chat_card', v: {...card, created_at: time, updated_at: time}});
  yield* say(
    turn,
    `又找到 **${count} 家**${country.name}${product.name}采购商，已加入“${title}”，现在共 ${listed.length + count} 家。`,
  );
  yield* charge(turn, USES.search, {title: '潜客挖掘', points: -SEARCH_POINTS});
}
