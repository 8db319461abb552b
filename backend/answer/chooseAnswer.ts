import {analyseMarket} from './scenarios/analyseMarket.ts';
import {backgroundCheck} from './scenarios/backgroundCheck.ts';
import {findCustomers} from './scenarios/findCustomers.ts';
import {moreCustomers} from './scenarios/moreCustomers.ts';
import {admit, clarify, greet, refuseQuestion} from './scenarios/talk.ts';
import {writeLetter} from './scenarios/writeLetter.ts';
import type {AnswerSteps, Turn} from './turn.ts';

/** The first pattern that the question fits decides. */
const ANSWERS: [RegExp, (turn: Turn) => AnswerSteps][] = [
  [/走私|伪造|逃税|假证书|洗钱/, refuseQuestion],
  [/开发信|邮件|回复|回应|文案|话术|写一封/, writeLetter],
  [/背调|背景|调查|尽调|海关|贸易数据|进口记录|竞争对手/, backgroundCheck],
  [/市场|行情|趋势|分析报告/, analyseMarket],
  [/更多(客户|采购商|买家|潜客)/, moreCustomers],
  [/(找|挖|搜|推荐|开发|列).*(客户|采购商|买家|进口商|经销商|分销商|潜客)/, findCustomers],
  [/客户|订单|外贸|怎么办|帮帮我|帮我/, clarify],
  [/^(你好|您好|在吗|hi|hello)/i, greet],
];

export function chooseAnswer(turn: Turn): AnswerSteps {
  if (turn.quotes.length > 0 && !/邮件|开发信|回复/.test(turn.question)) return backgroundCheck(turn);
  const fitting = ANSWERS.find(([pattern]) => pattern.test(turn.question));
  return (fitting?.[1] ?? admit)(turn);
}
