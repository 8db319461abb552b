import type {ChatCard, ProspectCompany} from '../../data/records.ts';
import {serverTime} from '../../data/time.ts';
import {COUNTRIES, findCountry, type Country} from '../../market/countries.ts';
import {findProduct, type Product} from '../../market/products.ts';
import {storeProspect} from '../../market/prospects.ts';
import {Random} from '../../market/random.ts';
import {charge, nameChat, note, say, send, showCompany, showResults, USES, work} from '../parts.ts';
import {ask, type AnswerSteps, type Part, type Turn} from '../turn.ts';

const SEARCH_POINTS = 20;
const CONTACT_POINTS = 10;

/** Asks for the market until the user names one or picks one of three; "换一批" offers three others. */
function* askCountry(turn: Turn, product: Product): Part<Country> {
  const random = new Random(turn.answer.id);
  let offered = COUNTRIES.slice(0, 3);
  let message = `${product.name}的买家分布很广，你想先开发哪个市场？`;
  for (;;) {
    const reply = yield* ask(turn, {
      message,
      options: offered.map(country => ({
        label: country.name,
        value: country.code,
        tags: {country: country.name, trade_count: new Random(country.code).between(1200, 9800)},
      })),
      allow_text_input: true,
      allow_reject: true,
      start_index: 0,
    });
    const answer = String(reply.value ?? '');
    const country = COUNTRIES.find(row => row.code === answer) ?? findCountry(answer);
    if (country) return country;
    if (reply.type === 'text_input') message = `企业库里还没有“${answer}”的数据，可以先从这些市场里选。`;
    offered = random.some(
      COUNTRIES.filter(row => !offered.includes(row)),
      3,
    );
  }
}

function* search(turn: Turn, country: Country, product: Product): Part<ProspectCompany[]> {
  const {state, chat, user} = turn;
  const random = new Random(`${chat.id}-${turn.answer.id}`);
  const title = `${country.name}${product.name}采购商`;
  const time = serverTime(turn.now());
  const card: ChatCard = {
    id: state.nextNumber(),
    user_id: user.user_id,
    title,
    type: 'company',
    discover_params: {country: country.code, product: product.english},
    status: '查找中',
    created_at: time,
    updated_at: time,
  };
  Object.assign(chat, {chat_card_id: card.id, chat_card_name: title, chat_card_title: title});
  yield* send({type: 'chat_card', v: card});
  yield* showResults(turn);

  const companies: ProspectCompany[] = [];
  const count = random.between(14, 26);
  while (companies.length < count) {
    companies.push(storeProspect(state, chat, random, country, product, card.id, turn.now()));
    if (companies.length % 5 === 0) {
      yield* send({type: 'i', v: `已找到 ${companies.length} 家\n`});
      yield {pause: 800};
    }
  }

  const best = companies.toSorted((a, b) => (a.priority || 'p9').localeCompare(b.priority || 'p9'));
  yield* work(turn, '分析匹配度最高的公司');
  for (const company of best.slice(0, 2)) {
    yield* showCompany(turn, company);
    yield {pause: 900};
  }
  yield* send({type: 'chat_card_update', v: {id: card.id, title, status: '已完成'}});
  yield* showResults(turn);
  return best;
}

/** Whether to pay for the contacts' addresses: the chat's rule for the day, else the user. */
function* mayUnlock(turn: Turn, companies: ProspectCompany[], country: Country): Part<boolean> {
  const now = serverTime(turn.now());
  if ((turn.chat.contacts_auto_approve_before ?? '') > now) return true;
  if ((turn.chat.contacts_auto_reject_before ?? '') > now) return false;
  const people = companies.reduce((sum, company) => sum + company.key_contact.length, 0);
  const index = turn.answer.interrupts.length;
  yield* work(turn, '查找关键联系人');
  yield* send({type: 'i', v: `<interrupt index=${index}/>\n`});
  const reply = yield* ask(turn, {
    message: `前 ${companies.length} 家公司共找到 ${people} 位关键联系人，是否解锁他们的邮箱？`,
    options: [
      {
        label: '解锁邮箱',
        value: 0,
        credit: CONTACT_POINTS * companies.length,
        tags: {
          country: country.name,
          trade_count: companies.reduce((sum, company) => sum + company.trade_record.length, 0),
        },
      },
      {label: '暂不解锁', value: 1},
    ],
    allow_text_input: false,
    allow_reject: false,
    allow_remember_today: true,
    remember_label: '',
    approval_scope: 'hunter_contacts_batch',
    approval_id: `apr-${turn.answer.id}`,
    start_index: 0,
  });
  return String(reply.value) === '0';
}

const cell = (value: string | number) => String(value).replace(/\|/g, '/');

function summary(companies: ProspectCompany[], country: Country, product: Product, unlocked: number): string {
  const top = companies.slice(0, 5);
  const rows = top.map(company => {
    const [contact] = company.key_contact;
    const person = contact ? `${contact.name}（${contact.title}）` : '待查找';
    return `| ${[company.display_name, company.location.split(' · ')[0] ?? '', company.trade_record.length, person].map(cell).join(' | ')} |`;
  });
  const active = companies.filter(company => company.trade_record.length > 0).length;
  return `共找到 **${companies.length} 家**${country.name}${product.name}相关采购商，其中 **${active} 家**近一年有公开进口记录。建议先联系这 5 家：

| 公司 | 所在地 | 近期进口（笔） | 首选联系人 |
|---|---|---:|---|
${rows.join('\n')}

**怎么开始更有效**

1. 按上表顺序联系，先发型号对照表，不急着报价。
2. ${country.note}
3. ${unlocked > 0 ? `前 ${unlocked} 家的联系人邮箱已解锁，可以在潜客详情里直接复制。` : '联系人邮箱还未解锁，需要时可以在潜客详情里单独解锁。'}

需要的话，我可以为其中任意一家写背调报告，或者起草首封开发信。`;
}

export function* findCustomers(turn: Turn): AnswerSteps {
  const product = findProduct(turn.question);
  yield* work(turn, '理解需求', '识别产品与目标市场');
  if (!turn.maySearchProspects) {
    yield* say(
      turn,
      '潜客挖掘工具当前是关闭的，所以这次没有搜索企业库。打开后再发一次，我就能为你整理采购商列表。',
    );
    return;
  }
  const country = findCountry(turn.question) ?? (yield* askCountry(turn, product));
  yield* nameChat(turn, `${country.name}${product.name}客户挖掘`);
  yield* note(`产品：**${product.name}**（${product.standard}）\n市场：**${country.name}**`);
  yield* work(turn, '搜索潜在客户', '正在检索企业库', '正在比对海关进口记录');
  const companies = yield* search(turn, country, product);

  const best = companies.slice(0, 3);
  const unlocked = yield* mayUnlock(turn, best, country);
  const details = [{title: '潜客挖掘', points: -SEARCH_POINTS}];
  if (unlocked) {
    for (const contact of best.flatMap(company => company.key_contact)) contact.email_locked = false;
    details.push({title: '解锁关键联系人邮箱', points: -CONTACT_POINTS * best.length});
  }
  yield* work(turn, '整理结果');
  yield* say(turn, summary(companies, country, product, unlocked ? best.length : 0));
  yield* charge(turn, USES.search, ...details);
}
