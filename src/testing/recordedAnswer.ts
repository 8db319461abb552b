import type {ChatStreamEvent} from '@/state/chat/streams/applyStreamEvent';
import type {MessageAction} from '@/state/chat/types';

const QUESTION = {
  id: 5001,
  type: 'USER',
  message: '帮我找德国的工业阀门采购商 🔧',
  created_at: '2026-01-05T08:30:00.120000',
};
const CARD = {id: 31, user_id: 'u1', title: '德国阀门', status: '查找中', created_at: 'c', updated_at: 'u'};
const RECORD = {id: 'td-1', role: 'importer', date: '2025-11-18', hsCode: ['848180'], sumOfUsd: 48200.5};

/** An answer with everything that an answer can hold, as it came from the backend. */
export const recordedAnswer: ChatStreamEvent[] = [
  {type: 'query_message', v: QUESTION},
  {type: 'response_message', v: {id: 5002, type: 'SYSTEM', created_at: '2026-01-05T08:30:00.410000'}},
  {type: 'i', mid: 5002, v: '理解需求\n识别行业'},
  {type: 'i', mid: 5002, v: '与地区\n---\n搜索潜在客户\n'},
  {type: 'chat_card', mid: 5002, v: CARD},
  {type: 'company_basic', mid: 5002, v: {id: 9001, user_id: 'u1', display_name: 'Nordwind Armaturen GmbH'}},
  {type: 'chat_card_update', mid: 5002, v: {id: 31, title: '德国工业阀门采购商', status: '查找到 1 家'}},
  {type: 'i', mid: 5002, v: '+++'},
  {type: 'response_message', v: {id: 5002, thinking_seconds: 41}},
  {type: 'f', mid: 5002, v: '找到 1 家'},
  {type: 'f', mid: 5002, v: '高度匹配的采购商：\n\n'},
  {type: 'tendata', mid: 5002, v: [RECORD]},
  {type: 't', mid: 5002, v: '正在撰写'},
  {type: 't', mid: 5002, v: '背调报告'},
  {type: 'rc', mid: 5002, v: '# Nordwind\n'},
  {type: 'rc', mid: 5002, v: '采购稳定。\n'},
  {type: 'rc_done', mid: 5002, report_key: 'u1/812/nordwind.md', report_name: 'Nordwind.md'},
  {type: 'f', mid: 5002, v: '报告已生成。'},
  {type: 'credit', v: {message_id: 5002, total_points: 50, points_details: [{title: '背调', points: -50}]}},
  {done: true},
  {close: true},
];

/** Where each kind of result stands in the recorded answer's text. */
export const recordedPlaces: Record<MessageAction['type'], number> = {
  chat_card: 99999,
  company_basic: 99999,
  tendata: 17,
  report: 17,
};

/** What the chat holds when the answer is complete, without the entries of `actions`. */
export const recordedMessages = (chatId: number) => [
  {...QUESTION, chat_id: chatId},
  {
    id: 5002,
    chat_id: chatId,
    type: 'SYSTEM',
    created_at: '2026-01-05T08:30:00.410000',
    status: '理解需求\n识别行业与地区\n---\n搜索潜在客户\n+++',
    message: '找到 1 家高度匹配的采购商：\n\n报告已生成。',
    thinking: false,
    thinking_seconds: 41,
    tool_generating: false,
    tool_text: '',
    report_generating: false,
    report_preview_markdown: '# Nordwind\n采购稳定。\n',
    report_key: 'u1/812/nordwind.md',
    report_name: 'Nordwind.md',
    total_points: '50',
    points_details: [{title: '背调', points: -50}],
  },
];
