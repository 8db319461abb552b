import type {FileItem, PointsDetail, ProspectCompany} from '../data/records.ts';
import {serverTime} from '../data/time.ts';
import {renameChat} from '../rules/chatRecords.ts';
import {storeReport} from '../rules/fileStore.ts';
import {bookPoints} from '../rules/points.ts';
import type {AnswerEvent} from './script.ts';
import {tellTimeWorked, type Part, type Turn} from './turn.ts';

export function* send(event: AnswerEvent): Part {
  yield {event};
}

/** The card of a company that has been looked at. */
export function* showCompany({user, now}: Turn, {id, display_name}: ProspectCompany): Part {
  const time = serverTime(now());
  const v = {id, user_id: user.user_id, display_name, status: '已完成', created_at: time, updated_at: time};
  yield {event: {type: 'company_basic', v}};
}

/** One step of the timeline; its details follow one by one while it runs. */
export function* work(turn: Turn, title: string, ...details: string[]): Part {
  yield {event: {type: 'i', v: `${turn.answer.status ? '\n---\n' : ''}${title}\n`}};
  for (const detail of details) {
    yield {pause: 700};
    yield {event: {type: 'i', v: `${detail}\n`}};
  }
  yield {pause: 900};
}

/** Markdown inside the running step. */
export function* note(markdown: string): Part {
  const lines = markdown.split('\n').map(line => `::${line}`);
  yield {event: {type: 'i', v: `${lines.join('\n')}\n`}};
  yield {pause: 500};
}

/** Text in short pieces, as a language model gives it. */
function* pieces(type: 'f' | 'rc', text: string, size: number, pause: number): Part {
  const characters = [...text];
  for (let at = 0; at < characters.length; at += size) {
    yield {event: {type, v: characters.slice(at, at + size).join('')}};
    yield {pause};
  }
}

/** Answer text. The first of it closes the timeline. */
export function* say(turn: Turn, markdown: string): Part {
  if (!turn.answer.message) {
    if (turn.answer.status) yield {event: {type: 'i', v: '\n+++'}};
    yield* tellTimeWorked(turn);
  }
  yield* pieces('f', markdown, 4, 35);
}

/** Writes a report before the user's eyes and puts it among his files. */
export function* writeReport(
  turn: Turn,
  task: string,
  name: string,
  markdown: string,
): Part<Omit<FileItem, 'url'>> {
  yield {settle: true};
  yield {event: {type: 't', v: task}};
  yield {pause: 1200};
  yield* pieces('rc', markdown, 28, 45);
  const file = storeReport(turn.state, turn.chat, name, markdown, turn.now());
  yield {event: {type: 'rc_done', report_key: file.key, report_name: file.meta.file_name}};
  return file;
}

/** Names the chat after its first question. */
export function* nameChat(turn: Turn, title: string): Part {
  const answers = turn.state.messages.group(turn.chat.id).filter(message => message.type === 'SYSTEM');
  if (answers.length > 1 || turn.chat.name === title) return;
  renameChat(turn.state, turn.chat, title);
  yield {event: {type: 'title', v: title}};
}

/** The app reads its chats anew with every title, and with them what the answer has added to this one. */
export function* showResults({chat}: Turn): Part {
  yield {event: {type: 'title', v: chat.name}};
}

/** What kind of use the organisation's ledger shows. */
export const USES = {chat: 1, search: 2, report: 3, contacts: 4};

/** Books the answer's cost; a later charge of the same answer adds to the former ones. */
export function* charge(turn: Turn, biz_type: number, ...details: PointsDetail[]): Part {
  const {state, user, chat, answer} = turn;
  bookPoints(state, user, details.map(detail => detail.title).join('、'), details, {
    created_at: serverTime(turn.now()),
    biz_type,
    chat_id: chat.id,
    chat_name: chat.name,
  });
  const points_details = [...(answer.points_details ?? []), ...details];
  const total_points = points_details.reduce((sum, detail) => sum - detail.points, 0);
  yield {event: {type: 'credit', v: {message_id: answer.id, total_points, points_details}}};
}

/** What stands below a letter that the user sends. Only the demonstration account has a name to write in English. */
export const signatureOf = ({state, user}: Turn): string =>
  user === state.demoUser ? 'Lin Xiaozhou' : '[Your name]';
