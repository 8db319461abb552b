import type {ChatMessage, TendataRecord} from '@/state/chat/types';

const CHAT_ID = 12;
const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString();

const trade = (count: number, role: 'importer' | 'exporter'): Partial<TendataRecord>[] =>
  Array.from({length: count}, (_, place) => ({
    id: `${role}-${place}`,
    role,
    date: `2025-11-${String(28 - place).padStart(2, '0')}`,
    hsCode: place % 3 ? ['848180'] : ['848180', '848190'],
    goodsDesc: [
      place % 2 ? 'BALL VALVES, STAINLESS STEEL, DN50' : '黄铜球阀 BRASS BALL VALVES WITH LEVER HANDLE',
    ],
    placeOfOriginCn: '中国',
    placeOfDestinationCn: '德国',
    sumOfUsd: place ? 48200.5 - place * 3127.25 : 12345.5,
  }));

const status = [
  '理解需求',
  '识别行业与地区',
  '---',
  '搜索潜在客户',
  '正在检索企业库',
  '---',
  '核对海关记录',
  '::采购记录 **12** 条，出口记录 **1** 条',
  '+++',
].join('\n');

const overview = `找到 2 家高度匹配的德国采购商，近一年采购稳定：

1. **Nordwind Armaturen GmbH**：主营工业阀门，位于汉堡
2. **Relaxdays Industrietechnik GmbH & Co. KG**：家居与五金，位于哈勒

采购记录如下：

`;
const advice = '建议优先联系 Nordwind 的采购负责人，并在首封邮件里附上 DIN EN 12266 的测试报告。';

const action = (type: string, index: number, members: object) => JSON.stringify({index, type, ...members});

/** A chat with every kind of message, oldest first. */
export const CONVERSATION: ChatMessage[] = [
  {
    id: 1,
    type: 'USER',
    message: '帮我找德国的工业阀门采购商，并给最匹配的一家写背调报告',
    created_at: '2026-01-05T08:30:00.120000',
    total_points: 12,
    points_details: [{title: '查询海关数据', points: -12}],
  },
  {
    id: 2,
    type: 'SYSTEM',
    status,
    thinking_seconds: 41,
    message: overview + advice,
    created_at: '2026-01-05T08:30:00.410000',
    feedback_type: 'LIKE',
    bind_needed: true,
    total_points: '1500',
    points_details: [
      {title: '解锁关键联系人邮箱', points: -1520},
      {title: '新用户赠送', points: 20},
    ],
    actions: [
      action('tendata', overview.length, {record: [...trade(11, 'importer'), ...trade(1, 'exporter')]}),
      action('report', overview.length, {
        key: 'u1/12/nordwind-report.md',
        name: 'Nordwind Armaturen GmbH 背调报告.md',
        updated_at: '2026-01-05T08:33:00',
      }),
      action('chat_card', 99999, {
        card: {id: 31, title: '德国工业阀门采购商', status: '已完成', updated_at: '2026-01-05T08:31:00'},
      }),
      action('company_basic', 99999, {
        company_basic: {
          id: 9001,
          display_name: 'Nordwind Armaturen und Industrietechnik GmbH & Co. KG',
          updated_at: '2026-01-05T08:32:00',
        },
      }),
    ],
  },
  {
    id: 3,
    type: 'USER',
    message: '这两家公司对比一下',
    created_at: minutesAgo(48),
    quotes: [
      {
        type: 'company_basic',
        id: 9001,
        display_name: 'Nordwind Armaturen und Industrietechnik GmbH & Co. KG',
      },
      {type: 'company_basic', id: 9002, display_name: '海贸'},
    ],
  },
  {id: 4, type: 'CANCELLED', status: '比较公司\n读取资料', created_at: minutesAgo(47)},
  {
    id: 5,
    type: 'USER',
    message: '看看这张图里的阀门',
    files: [
      {key: 'chat-image/u1/12/valve.jpg', mime_type: 'image/jpeg'},
      {key: 'chat-image/u1/12/missing.jpg', mime_type: 'image/jpeg'},
    ],
    created_at: minutesAgo(30),
  },
  {id: 6, type: 'ERROR', message: '生成过程中出现错误，请稍后再试。', created_at: minutesAgo(30)},
  {id: 7, type: 'USER', message: '……', created_at: minutesAgo(20)},
  {id: 8, type: 'VIOLATION', message: '抱歉，我无法回答这个问题。', created_at: minutesAgo(20)},
  {id: 9, type: 'NOTIFICATION', message: '已关联询盘人 Anna Schmidt', created_at: minutesAgo(12)},
  {id: 10, type: 'USER', message: '再写一份报告，并找三位联系人', created_at: minutesAgo(3)},
  {
    id: 11,
    type: 'SYSTEM',
    status: '撰写报告\n---\n查找关键联系人\n正在核对邮箱',
    message: '报告正在撰写，客户列表会陆续更新。',
    total_points: '0',
    created_at: minutesAgo(2),
    actions: [
      action('report', 99999, {key: '', name: ''}),
      action('chat_card', 99999, {card: {id: 32, title: '关键联系人', status: '查找中'}}),
    ],
    interrupts: [
      {
        message: '找到 3 位关键联系人，是否解锁邮箱？',
        options: [
          {label: '解锁', value: 0, credit: 50, tags: {country: '德国', trade_count: 12}},
          {label: '跳过', value: 1},
        ],
        allow_text_input: true,
        allow_reject: true,
        allow_remember_today: true,
        approval_id: 'apr-77',
        approval_scope: 'hunter_contacts_batch',
      },
    ],
  },
  {id: 'waiting-1', type: 'USER', message: '谢谢', waiting: true, created_at: minutesAgo(0)},
].map(message => ({...message, chat_id: CHAT_ID}) as ChatMessage);
