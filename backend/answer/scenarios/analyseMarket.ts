import {COUNTRIES, findCountry} from '../../market/countries.ts';
import {findProduct} from '../../market/products.ts';
import {marketReport} from '../../market/reports.ts';
import {charge, nameChat, say, showResults, USES, work, writeReport} from '../parts.ts';
import {ask, type AnswerSteps, type Turn} from '../turn.ts';

const REPORT_POINTS = 40;

export function* analyseMarket(turn: Turn): AnswerSteps {
  const product = findProduct(turn.question);
  yield* work(turn, '确定分析范围');
  let country = findCountry(turn.question);
  while (!country) {
    const reply = yield* ask(turn, {
      message: '报告要写哪个国家的市场？',
      options: COUNTRIES.slice(2, 6).map(row => ({label: row.name, value: row.code})),
      allow_text_input: true,
      start_index: 0,
    });
    country = COUNTRIES.find(row => row.code === reply.value) ?? findCountry(String(reply.value));
  }
  yield* nameChat(turn, `${country.name}${product.name}市场分析`);
  yield* work(turn, '收集进口数据', `HS ${product.hsCode}`, '按来源国汇总');
  yield* work(turn, '整理准入要求');
  yield* say(
    turn,
    `${country.name}的${product.name}市场可以做，但要选对切入点：标准品比价激烈，成套产品和完整证书更容易拿到询盘。我把规模、准入、价格测算和三步计划写成了报告。\n\n`,
  );
  const name = `${country.name}${product.name}市场分析`;
  const report = yield* writeReport(
    turn,
    '正在撰写市场报告',
    name,
    marketReport(country, product, turn.now()),
  );
  yield* say(
    turn,
    `报告在这里：[${report.meta.file_name}](${report.key})。要不要接着为这个市场找一批采购商？`,
  );
  yield* charge(turn, USES.report, {title: '市场分析报告', points: -REPORT_POINTS});
  yield* showResults(turn);
}
