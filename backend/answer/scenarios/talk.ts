import {findCountry} from '../../market/countries.ts';
import {charge, nameChat, say, USES, work} from '../parts.ts';
import {ask, type AnswerSteps, type Turn} from '../turn.ts';
import {analyseMarket} from './analyseMarket.ts';
import {backgroundCheck} from './backgroundCheck.ts';
import {findCustomers} from './findCustomers.ts';

const TASKS: Record<string, {label: string; answer: (turn: Turn) => AnswerSteps}> = {
  find: {label: '找新的采购商', answer: findCustomers},
  check: {label: '调查一家公司', answer: backgroundCheck},
  market: {label: '分析一个市场', answer: analyseMarket},
};

/** Too little to go on: let the user choose what is to be done. */
export function* clarify(turn: Turn): AnswerSteps {
  yield* work(turn, '理解需求');
  const reply = yield* ask(turn, {
    message: turn.question.includes('什么')
      ? '我可以帮你找采购商、调查公司、分析市场，也能写开发信。现在最想解决哪件事？'
      : '为了给你更有用的结果，先确认一下：现在最想解决哪件事？',
    options: Object.entries(TASKS).map(([value, {label}]) => ({label, value})),
    allow_text_input: true,
    start_index: 0,
  });
  const chosen = TASKS[String(reply.value)];
  const question = reply.type === 'text_input' ? String(reply.value) : turn.question;
  yield* (chosen?.answer ?? findCustomers)({...turn, question});
}

export function* greet(turn: Turn): AnswerSteps {
  yield* say(
    turn,
    `你好，${turn.user.nickname}！我可以帮你：

- **找客户**：例如“帮我找德国的球阀采购商”
- **做背调**：例如“调查一下这家公司”，也可以在潜客里引用公司
- **写报告**：例如“分析越南蝶阀市场”
- **写邮件**：例如“给这位客户写一封开发信”

今天想从哪件事开始？`,
  );
}

export function* refuseQuestion(): AnswerSteps {
  yield {event: {type: 'violation', v: '该问题涉及违规内容，无法回答。请换一个合规的问题。'}};
}

/** Says what it cannot do, and what it can. */
export function* admit(turn: Turn): AnswerSteps {
  yield* work(turn, '理解需求', '检索可用资料');
  yield* nameChat(turn, turn.question.replace(/\s+/g, ' ').trim().slice(0, 16) || '新对话');
  const country = findCountry(turn.question);
  yield* say(
    turn,
    `这个问题我手头没有可靠的资料，不想随意给你一个答案。${
      country ? `\n\n关于${country.name}市场，有一点可以确定：${country.note}` : ''
    }

我能准确完成的是这几件事：

1. 按国家和产品查找采购商，并整理联系人；
2. 调查一家公司的背景和进口记录；
3. 写市场分析报告或英文邮件。

可以换个说法告诉我产品和国家，我马上开始。`,
  );
  yield* charge(turn, USES.chat, {title: 'AI 对话', points: -1});
}

/** The user answered a question back whose answer is no longer at hand. */
export function* takeUp(turn: Turn): AnswerSteps {
  yield* work(turn, '读取你的选择');
  yield* say(turn, '已收到你的选择。请把要处理的产品和国家再发给我一次，我接着往下做。');
}
