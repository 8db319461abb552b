import type {ProspectCompany} from '../../data/records.ts';
import {countryOf, factsAbout, totalTrade} from '../../market/companies.ts';
import {ALL_PRODUCTS, findProduct, HOUSEHOLD_GOODS, type Product} from '../../market/products.ts';
import {linkToChat, storeNamedProspect} from '../../market/prospects.ts';
import {backgroundReport} from '../../market/reports.ts';
import {makeTradeFile} from '../../market/tradeFile.ts';
import {mayRead} from '../../rules/access.ts';
import {storeTradeFile} from '../../rules/fileStore.ts';
import {
  charge,
  nameChat,
  note,
  say,
  send,
  showCompany,
  showResults,
  signatureOf,
  USES,
  work,
  writeReport,
} from '../parts.ts';
import {ask, type AnswerSteps, type Part, type Turn} from '../turn.ts';

const REPORT_POINTS = 60;
const TRADE_POINTS = 30;

/** A name that stands behind a colon, as the app's own prompts have it, or in Latin letters. */
const companyNameIn = (question: string): string | undefined =>
  (/[：:]\s*(\S.*)$/.exec(question) ??
    /(\p{Lu}[\p{Script=Latin}\d&.,'() -]{2,})/u.exec(question))?.[1]?.trim();

/** The company that the question quotes or names, in full or by how its name begins. */
export function namedCompany({state, user, quotes, question}: Turn): ProspectCompany | undefined {
  const own = state.companies.group(user.user_id);
  // An administrator may ask about his members' companies.
  const quoted = quotes
    .map(quote => state.companies.get(quote.id))
    .find(company => company && mayRead(state, user, company));
  const text = question.toLowerCase();
  const name = companyNameIn(question)?.toLowerCase() ?? '';
  return (
    quoted ??
    own.find(company => text.includes(company.display_name.toLowerCase())) ??
    own.find(company => name.includes(' ') && company.display_name.toLowerCase().startsWith(name))
  );
}

/** The user's own prospect of that name, else a new one. */
function lookUp(turn: Turn, name: string): ProspectCompany {
  const {state, chat, now} = turn;
  const product = chat.inquirer_id === undefined ? HOUSEHOLD_GOODS : findProduct(turn.question);
  return (
    namedCompany({...turn, quotes: [], question: name}) ??
    storeNamedProspect(state, chat, name, product, now())
  );
}

/** Offers companies from the user's own prospects; "换一批" offers others. */
function* askCompany(turn: Turn): Part<ProspectCompany> {
  const own = turn.state.companies.group(turn.user.user_id).toReversed();
  for (let from = 0; ; from = (from + 3) % Math.max(own.length, 1)) {
    const reply = yield* ask(turn, {
      message:
        own.length > 0
          ? '想调查哪一家公司？可以从最近的潜客里选，也可以输入公司名称。'
          : '想调查哪一家公司？请输入公司名称。',
      options: own.slice(from, from + 3).map(company => ({
        label: company.display_name,
        value: company.id,
        tags: {country: countryOf(company).name, trade_count: company.trade_record.length},
      })),
      allow_text_input: true,
      allow_reject: own.length > 3,
      start_index: 0,
    });
    const chosen = own.find(company => String(company.id) === String(reply.value));
    if (chosen) return chosen;
    const name = reply.type === 'text_input' ? String(reply.value).trim() : '';
    if (name) return lookUp(turn, name);
  }
}

function* maySeeTrade(turn: Turn, company: ProspectCompany): Part<boolean> {
  if (!turn.mayUseTradeData || company.trade_record.length === 0) return false;
  yield* work(turn, '核对海关记录');
  yield* send({type: 'i', v: `<interrupt index=${turn.answer.interrupts.length}/>\n`});
  const reply = yield* ask(turn, {
    message: `查到 ${company.display_name} 有进口记录，是否调用贸易数据？`,
    options: [
      {label: '调用贸易数据', value: 'yes', credit: TRADE_POINTS},
      {label: '跳过，只写公司背景', value: 'no'},
    ],
    approval_scope: 'paid_tools_batch',
    approval_id: `apr-${turn.answer.id}`,
    start_index: 0,
  });
  return reply.value === 'yes';
}

const productOf = (company: ProspectCompany, question: string): Product =>
  ALL_PRODUCTS.find(product => company.key_words.includes(product.english)) ?? findProduct(question);

export function* backgroundCheck(turn: Turn): AnswerSteps {
  const {state, chat, user} = turn;
  yield* work(turn, '确认调查对象', '正在匹配企业库');
  // The app puts a detail of the inquirer in these marks: his country, too, stands for his company.
  const isOfInquirer = turn.question.includes('「') && chat.inquirer_company_name;
  const wanted =
    isOfInquirer || companyNameIn(turn.question) || chat.inquirer_company_name || chat.company_name;
  const company = namedCompany(turn) ?? (wanted ? lookUp(turn, wanted) : yield* askCompany(turn));
  const product = productOf(company, turn.question);
  yield* nameChat(turn, `${company.display_name} 背调`);
  chat.company_name = company.display_name;
  const link = linkToChat(company, chat, {facts: factsAbout(company, product)});
  yield* note(`对象：**${company.display_name}**\n所在地：${company.location}`);
  yield* work(turn, '收集公司资料', '读取官网与工商信息', '检查制裁与诉讼名单');
  yield* showCompany(turn, company);

  const withTrade = yield* maySeeTrade(turn, company);
  yield* send({
    type: 'i',
    v: '\n<ContentMd>\n资料已经齐全，下面给出结论，并写成一份可以直接转发的报告。\n</ContentMd>\n',
  });
  yield* work(turn, '撰写结论');

  const records = company.trade_record;
  yield* say(
    turn,
    `**${company.display_name}** 值得${company.priority === 'p1' ? '优先' : '继续'}跟进：它在${company.location.split(' · ')[0]}经营${company.industry}，规模 ${company.employees} 人，产品线与我们的${product.name}相符。${
      withTrade
        ? `\n\n近 14 个月有 ${records.length} 笔相关进口，合计约 ${totalTrade(records)}，明细如下：\n\n`
        : '\n\n'
    }`,
  );
  if (withTrade) {
    yield {settle: true};
    yield* send({type: 'tendata', v: records});
    const data = state.tradeFiles.insert({...makeTradeFile(company, turn.now()), user_id: user.user_id});
    storeTradeFile(state, chat, company.display_name, data.id, turn.now());
  }
  const name = `${company.display_name} 背调报告`;
  const report = yield* writeReport(
    turn,
    '正在撰写背调报告',
    name,
    backgroundReport(company, product, turn.now(), signatureOf(turn)),
  );
  if (!link.files.some(({id}) => id === report.id))
    link.files.push({id: report.id, key: report.key, meta: {file_name: report.meta.file_name}});
  yield* say(
    turn,
    `报告已生成：[${report.meta.file_name}](${report.key})。\n\n下一步建议先给 **${company.key_contact[0]?.name ?? '采购负责人'}** 发一封短邮件，报告末尾有写好的英文稿，替换型号就能用。`,
  );
  yield* charge(
    turn,
    USES.report,
    {title: '背调报告', points: -REPORT_POINTS},
    ...(withTrade ? [{title: '贸易数据', points: -TRADE_POINTS}] : []),
  );
  yield* showResults(turn);
}
