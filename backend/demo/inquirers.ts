import {playInPast} from '../answer/playInPast.ts';
import {renameChat} from '../chatRecords.ts';
import {linkInquirer} from '../inquirerLink.ts';
import type {State, User} from '../state.ts';
import {daysAgo, HOUR, serverTime} from '../time.ts';

export const OWNER_ALI_ID = 'hengyuanvalve';

type Line = [type: 'BUYER' | 'SELLER', content: string, translation?: string];

interface Buyer {
  name: string;
  company: string;
  country: string;
  email: string;
  tags: string[];
  product: string;
  hoursAgo: number;
  lines: Line[];
}

export const BUYERS: Buyer[] = [
  {
    name: 'Oliver Reed',
    company: 'Ironbark Bay Process Equipment Pty Ltd',
    country: 'Australia',
    email: 'oliver.reed@ironbark-bay.example',
    tags: ['高活跃', '已验证邮箱'],
    product: '蝶阀',
    hoursAgo: 1,
    lines: [
      [
        'BUYER',
        'Hi, do you have WaterMark approval for the DN100 butterfly valve?',
        '你好，DN100 蝶阀有 WaterMark 认证吗？',
      ],
      [
        'SELLER',
        'Yes, the certificate covers DN50 to DN300. I will send you a copy.',
        '有的，证书覆盖 DN50 到 DN300，我发一份给你。',
      ],
      [
        'BUYER',
        'Great. Please quote 60 pcs, EPDM seat, to Fremantle.',
        '很好。请报 60 只，EPDM 密封，到弗里曼特尔港。',
      ],
    ],
  },
  {
    name: 'Sofia Marquez',
    company: 'Sierra Clara Suministros S.A. de C.V.',
    country: 'Mexico',
    email: 'sofia@sierra-clara.example',
    tags: ['回头客'],
    product: '球阀',
    hoursAgo: 4,
    lines: [
      [
        'BUYER',
        'Hello! We need 200 ball valves 2 inch, NPT thread. What is your lead time?',
        '你好！我们需要 200 只 2 寸球阀，NPT 螺纹。交期多久？',
      ],
      [
        'SELLER',
        '18 days after deposit. Would you like stainless steel 304 or 316?',
        '收到定金后 18 天。需要 304 还是 316 不锈钢？',
      ],
      ['BUYER', '316 please. Also a manual in Spanish.', '请用 316。另外需要西班牙语说明书。'],
    ],
  },
  {
    name: 'Ahmed Haddad',
    company: 'Khor Vista Pipeline Equipment LLC',
    country: 'United Arab Emirates',
    email: 'ahmed@khor-vista.example',
    tags: ['高活跃'],
    product: '闸阀',
    hoursAgo: 8,
    lines: [
      [
        'BUYER',
        'Your price for the 8 inch gate valve is higher than last year.',
        '你们 8 寸闸阀的价格比去年高。',
      ],
      [
        'SELLER',
        'Steel went up 9%. If you order 50 pcs or more, I can keep last year’s price.',
        '钢材涨了 9%。订购 50 只以上，我可以保持去年的价格。',
      ],
      ['BUYER', 'Let me check with the project team.', '我和项目组确认一下。'],
    ],
  },
  {
    name: 'Marta Zielińska',
    company: 'Zielony Dwór Armatura Sp. z o.o.',
    country: 'Poland',
    email: 'marta@zielony-dwor.example',
    tags: ['已验证邮箱'],
    product: '闸阀',
    hoursAgo: 22,
    lines: [
      ['BUYER', 'Can we visit your factory next Wednesday?', '我们下周三可以参观工厂吗？'],
      [
        'SELLER',
        'Of course. I will arrange a pick-up from Wenzhou station.',
        '当然可以，我安排在温州站接您。',
      ],
    ],
  },
  {
    name: 'Rahul Joshi',
    company: 'Sahyadri Peak Flow Systems Pvt. Ltd.',
    country: 'India',
    email: 'rahul@sahyadri-peak.example',
    tags: [],
    product: '蝶阀',
    hoursAgo: 31,
    lines: [
      ['BUYER', 'Please share the catalog for triple offset butterfly valves.', '请分享三偏心蝶阀的目录。'],
      [
        'SELLER',
        'Attached. Which size and pressure class do you need?',
        '已附上。您需要什么口径和压力等级？',
      ],
    ],
  },
  {
    name: 'Grace Thornton',
    company: 'Redgum Flat Water Products Pty Ltd',
    country: 'Australia',
    email: 'grace@redgum-flat.example',
    tags: ['新买家'],
    product: '止回阀',
    hoursAgo: 50,
    lines: [
      [
        'BUYER',
        'Is the minimum order for check valves really 100 pieces?',
        '止回阀的最低起订量真的是 100 只吗？',
      ],
    ],
  },
  {
    name: 'Emre Polat',
    company: 'Boğaz Yolu Vana A.Ş.',
    country: 'Turkey',
    email: 'emre@bogaz-yolu.example',
    tags: ['高活跃'],
    product: '球阀',
    hoursAgo: 73,
    lines: [
      [
        'BUYER',
        'We received the samples. The handle is loose on one of them.',
        '样品收到了，其中一只手柄松动。',
      ],
      ['SELLER', 'Sorry about that. A new one will leave today at our cost.', '很抱歉，今天免费补寄一只。'],
      ['BUYER', 'Thank you. The rest look good, we will test next week.', '谢谢，其余的很好，下周测试。'],
    ],
  },
  {
    name: 'Thandi Mokoena',
    company: 'Highveld Star Mining Supplies (Pty) Ltd',
    country: 'South Africa',
    email: 'thandi@highveld-star.example',
    tags: ['已验证邮箱', '回头客'],
    product: '闸阀',
    hoursAgo: 120,
    lines: [
      ['BUYER', 'Do you make rubber lined knife gate valves for slurry?', '你们做用于矿浆的衬胶刀闸阀吗？'],
      ['SELLER', 'Yes, DN80 to DN600. What is the solids content?', '有，DN80 到 DN600。固含量是多少？'],
      ['BUYER', 'About 35 percent.', '大约 35%。'],
    ],
  },
];

/** The inbox's id of the buyer's conversation. */
export const conversationId = (buyer: number) => `2214${800_100 + buyer * 37}-hy#11011`;

const MINUTES_BETWEEN = 6;
const WITH_CHAT = 3;

/** The mirrored inbox; the assistant has helped to answer the newest buyers. */
export function seedInquirers(state: State, user: User): void {
  BUYERS.forEach((buyer, at) => {
    const inquirer = state.inquirers.insert({
      user_id: user.user_id,
      ali_inquirer_id: conversationId(at),
      owner_ali_id: OWNER_ALI_ID,
      inquirer_name: buyer.name,
      company: buyer.company,
      country: buyer.country,
      email: buyer.email,
      tags: buyer.tags,
      fully_sync: true,
      registered_at: daysAgo(400 + at * 90).slice(0, 10),
      activity_90_days: {product_views: 12 + at * 7, inquiries: 2 + (at % 4), orders: at % 3},
      last_message: {content: buyer.lines.at(-1)?.[1] ?? ''},
    });
    const start = Date.now() - buyer.hoursAgo * HOUR;
    buyer.lines.forEach(([type, content, translated_content], line) => {
      const minutes = (buyer.lines.length - line) * MINUTES_BETWEEN;
      state.inquirerMessages.insert({
        inquirer_id: inquirer.id,
        type,
        content,
        translated_content,
        name: type === 'BUYER' ? buyer.name : user.nickname,
        timestamp: String(start - minutes * 60_000),
      });
    });
    if (at >= WITH_CHAT) return;
    const chat = state.chats.insert({user_id: user.user_id, created_at: serverTime(start)});
    linkInquirer(state, chat, inquirer);
    const question = `帮我回复 ${buyer.name} 的询盘，他问的是${buyer.product}`;
    playInPast(state, user, chat, {question, at: start});
    renameChat(state, chat, `${buyer.name} 询盘`);
  });
}
