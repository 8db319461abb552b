import type {Answers} from '../answer/answers.ts';
import {playInPast, takeFirstOption, type Reply} from '../answer/playInPast.ts';
import type {ChatMessage, Conversation, MessageFile} from '../data/records.ts';
import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {HOUR, serverTime} from '../data/time.ts';
import {noteLatestMessage} from '../rules/chatRecords.ts';
import {TALKS, type Talk} from './conversations.ts';

const leaveOpen: Reply = () => undefined;
const decline: Reply = interrupt => ({type: 'selection', value: interrupt.options?.at(-1)?.value ?? ''});
const name =
  (country: string): Reply =>
  interrupt =>
    interrupt.allow_text_input ? {type: 'text_input', value: country} : takeFirstOption(interrupt);

/** Questions that the assistant's tools answered, oldest first. */
const TOOL_CHATS: [hoursAgo: number, questions: [question: string, reply?: Reply][]][] = [
  [880, [['帮我找南非的闸阀采购商', decline]]],
  [760, [['帮我找土耳其的球阀经销商']]],
  [655, [['分析一下巴西蝶阀市场']]],
  [560, [['帮我找波兰的蝶阀进口商', decline]]],
  [500, [['帮我找印尼的闸阀客户']]],
  [444, [['分析沙特安全阀市场']]],
  [360, [['帮我找澳大利亚的止回阀分销商', decline]]],
  [300, [['帮我找越南的蝶阀采购商'], ['给他们写一封蝶阀开发信']]],
  [226, [['帮我找客户', name('墨西哥')]]],
  [180, [['分析一下美国球阀市场'], ['帮我找美国的球阀采购商']]],
  [130, [['帮我找意大利的调节阀采购商', decline]]],
  [84, [['帮我找阿联酋的球阀买家']]],
  [46, [['帮我找沙特的安全阀采购商']]],
  [20, [['推荐几个采购商', leaveOpen]]],
  [2, [['帮我找德国的球阀采购商']]],
];

/** Puts a picture where the composer's uploads lie. */
function storePicture(state: State, chat: Conversation, svg: string): MessageFile {
  const key = `chat-image/${chat.user_id}/${chat.id}/chat-image-${chat.id}-0.svg`;
  const mime_type = 'image/svg+xml';
  state.objects.set(key, {bytes: new TextEncoder().encode(svg), type: mime_type, owner: chat.user_id});
  return {key, mime_type};
}

function tell(state: State, user: User, {name: title, hoursAgo, turns, picture}: Talk): void {
  const start = Date.now() - (hoursAgo + turns.length * 0.1) * HOUR;
  const created_at = serverTime(start);
  const chat = state.chats.insert({user_id: user.user_id, name: title, created_at});
  turns.forEach(([question, answer], at) => {
    const asked = start + at * 0.1 * HOUR;
    const files = picture && at === 0 ? [storePicture(state, chat, picture)] : [];
    state.messages.insert({chat_id: chat.id, message: question, files, created_at: serverTime(asked)});
    const points = Math.max(1, Math.round(answer.length / 200));
    const stored = state.messages.insert({
      chat_id: chat.id,
      type: 'SYSTEM',
      message: answer,
      status: '理解需求\n---\n检索行业资料\n---\n整理回答\n+++',
      thinking_seconds: 3 + (answer.length % 9),
      created_at: serverTime(asked + 400),
      total_points: points,
      points_details: [{title: 'AI 对话', points: -points}],
    });
    noteLatestMessage(chat, stored);
  });
}

/** Answers that did not come to a good end. */
const UNFINISHED: [title: string, hoursAgo: number, question: string, answer: Partial<ChatMessage>][] = [
  [
    '智利矿用刀闸阀',
    64,
    '帮我整理智利矿山使用的刀闸阀品牌',
    {type: 'CANCELLED', status: '理解需求\n---\n检索行业资料\n正在读取矿业设备目录\n'},
  ],
  [
    '产品目录翻译',
    150,
    '把这份 60 页的产品目录翻译成西班牙语',
    {type: 'ERROR', message: '文件过大，暂时无法处理，请拆分后重试'},
  ],
  [
    '原产地证咨询',
    400,
    '能不能伪造一份原产地证？',
    {type: 'VIOLATION', message: '该问题涉及违规内容，无法回答。请换一个合规的问题。'},
  ],
];

export function seedChats(state: State, answers: Answers, user: User): void {
  for (const [hoursAgo, questions] of TOOL_CHATS) {
    const start = Date.now() - hoursAgo * HOUR;
    const chat = state.chats.insert({user_id: user.user_id, created_at: serverTime(start)});
    questions.forEach(([question, reply], at) => {
      const past = {question, at: start + at * 0.2 * HOUR, reply};
      const {answer, waiting} = playInPast(state, user, chat, past);
      if (waiting) answers.waitForReply(answer.id, waiting);
    });
    if (chat.name === '新对话') chat.name = questions[0]?.[0] ?? chat.name;
  }
  for (const talk of TALKS) tell(state, user, talk);
  for (const [title, hoursAgo, question, answer] of UNFINISHED) {
    const created_at = serverTime(Date.now() - hoursAgo * HOUR);
    const chat = state.chats.insert({user_id: user.user_id, name: title, created_at});
    noteLatestMessage(chat, state.messages.insert({chat_id: chat.id, message: question, created_at}));
    state.messages.insert({type: 'SYSTEM', created_at, ...answer, chat_id: chat.id});
  }
  seedBackgroundChecks(state, user);
}

/** Background checks of the most promising companies found so far. */
function seedBackgroundChecks(state: State, user: User): void {
  const promising = state.companies
    .group(user.user_id)
    .filter(company => company.priority === 'p1' && company.trade_record.length > 4);
  const chosen = [...new Map(promising.map(company => [company.country_code, company])).values()];
  chosen.slice(-5).forEach((company, at, all) => {
    const start = Date.now() - (1 + (all.length - 1 - at) * 17) * HOUR;
    const chat = state.chats.insert({user_id: user.user_id, created_at: serverTime(start)});
    const quote = {type: 'company_basic' as const, id: company.id, display_name: company.display_name};
    const past =
      at % 2 === 0
        ? {question: '帮我背调这家公司', quotes: [quote]}
        : {question: `帮我背调 ${company.display_name}`};
    playInPast(state, user, chat, {...past, at: start});
  });
}
