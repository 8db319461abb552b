import {goods} from './goods.ts';
import {attachment, film, inquiry, offer, order, photo, words, type Said} from './inquiryContents.ts';

export interface Line extends Said {
  type: 'BUYER' | 'SELLER';
}

export interface Buyer {
  name: string;
  company: string;
  country: string;
  flag: string;
  email: string;
  tags: string[];
  product: string;
  /** Of the last line. */
  hoursAgo: number;
  /** Some minutes after the inbox was opened. */
  willWrite?: Said;
  /** With the colleague who had this buyer before. */
  transferred?: Line[];
  lines: Line[];
}

const lineOf =
  (type: Line['type']) =>
  (said: string | Said, translation?: string): Line => ({
    type,
    ...(typeof said === 'string' ? words(said, translation) : said),
  });
const buyer = lineOf('BUYER');
const seller = lineOf('SELLER');

const BALL = goods('ball', '2-piece stainless steel ball valve, NPT');
const BUTTERFLY = goods('butterfly', 'Wafer butterfly valve with EPDM seat, DN50-DN300');
const GATE = goods('gate', 'Flanged resilient gate valve, PN16');

const FOOD_PLANT = `Dear Sir or Madam,

please quote for a food plant in Puebla:
- two-piece body, full port, 2 inch NPT
- EN 10204 3.1 certificates
- delivery to Veracruz before 15 May

Best regards
Sofia Marquez ID:c09e54`;

export const BUYERS: Buyer[] = [
  {
    name: 'Oliver Reed',
    company: 'Ironbark Bay Process Equipment Pty Ltd',
    country: 'Australia',
    flag: 'au',
    email: 'oliver.reed@ironbark-bay.example',
    tags: ['高活跃', '已验证邮箱'],
    product: '蝶阀',
    hoursAgo: 1,
    lines: [
      buyer(
        inquiry(BUTTERFLY, '20 Pieces', 'Wafer type for a water treatment plant, lever operated ID:7f3a21'),
      ),
      seller('Hello Oliver, thank you for your inquiry. Which sizes does the plant use?'),
      buyer('Mostly DN100 and DN150, PN16.', '主要是 DN100 和 DN150，PN16。'),
      seller(offer(BUTTERFLY, 16008821, 'US$ 18.50 - 42.00')),
      seller('This is our best seller in Australia. The flanges fit AS 2129 Table E.'),
      buyer(
        'What is the disc made of? Our water is slightly brackish.',
        '阀板是什么材质？我们的水略带咸味。',
      ),
      seller('For brackish water I recommend a disc of stainless steel 316. It adds US$ 3 a piece.'),
      buyer('That is fine. Do you have a data sheet?', '可以。有技术参数表吗？'),
      seller(attachment('butterfly-valve-data-sheet.pdf', '86 KB')),
      buyer('Thanks. How do you test them before shipping?', '谢谢。发货前你们怎么测试？'),
      seller('Every valve goes on the test bench: shell at 24 bar, seat at 17.6 bar.'),
      seller(film('test-bench.webm', BUTTERFLY.picture)),
      buyer(
        'Looks solid. We would start with a trial order of 20.',
        '看起来很可靠。我们先下 20 只的试订单。',
      ),
      seller('Good. 20 pcs DN100 with 316 disc come to US$ 430, FOB Ningbo.'),
      buyer(
        'Can you ship by air? The plant stops for maintenance in three weeks.',
        '可以空运吗？工厂三周后停机检修。',
      ),
      seller('Yes. Air freight to Perth is US$ 310 and takes five days.'),
      buyer('Go ahead, please draft the order.', '好的，请起草订单。'),
      seller(order(BUTTERFLY, '248816035001', ['20 Pieces', 'US$ 740.00'])),
      buyer('Paid just now.', '刚刚已付款。'),
      seller('Received, thank you. The parcel leaves on Friday.'),
      buyer('All 20 are installed and running. No leaks.', '20 只已全部安装运行，没有泄漏。'),
      seller('Glad to hear it! Let me know when the next stage begins.'),
      buyer(
        'The next stage is drinking water, so the council asks for approvals.',
        '下一期是饮用水项目，市政部门要求提供认证。',
      ),

      buyer(
        'Hi, do you have WaterMark approval for the DN100 butterfly valve?',
        '你好，DN100 蝶阀有 WaterMark 认证吗？',
      ),
      seller('Yes, the certificate covers DN50 to DN300. I will send you a copy.'),
      buyer(
        'Great. Please quote 60 pcs, EPDM seat, to Fremantle.',
        '很好。请报 60 只，EPDM 密封，到弗里曼特尔港。',
      ),
    ],
  },
  {
    name: 'Sofia Marquez',
    company: 'Sierra Clara Suministros S.A. de C.V.',
    country: 'Mexico',
    flag: 'mx',
    email: 'sofia@sierra-clara.example',
    tags: ['回头客'],
    product: '球阀',
    hoursAgo: 4,
    lines: [
      buyer(inquiry(BALL, '200 Pieces', FOOD_PLANT)),
      buyer(
        'Hello! We need 200 ball valves 2 inch, NPT thread. What is your lead time?',
        '你好！我们需要 200 只 2 寸球阀，NPT 螺纹。交期多久？',
      ),
      seller('18 days after deposit. Would you like stainless steel 304 or 316?'),
      buyer('316 please. Also a manual in Spanish.', '请用 316。另外需要西班牙语说明书。'),
    ],
  },
  {
    name: 'Ahmed Haddad',
    company: 'Khor Vista Pipeline Equipment LLC',
    country: 'United Arab Emirates',
    flag: 'ae',
    email: 'ahmed@khor-vista.example',
    tags: ['高活跃'],
    product: '闸阀',
    hoursAgo: 8,
    willWrite: words(
      'The team agrees to 50 pcs. Please send the proforma invoice.',
      '项目组同意订 50 只，请发形式发票。',
    ),
    lines: [
      buyer(
        'Good morning. We need gate valves again, for a pumping station in Sharjah.',
        '早上好。我们又需要闸阀了，用于沙迦的一个泵站。',
      ),
      seller(offer(GATE, 16004417, 'US$ 96.00 - 128.00')),

      buyer(
        'Your price for the 8 inch gate valve is higher than last year.',
        '你们 8 寸闸阀的价格比去年高。',
      ),
      seller('Steel went up 9%. If you order 50 pcs or more, I can keep last year’s price.'),
      buyer('Let me check with the project team.', '我和项目组确认一下。'),
    ],
  },
  {
    name: 'Marta Zielińska',
    company: 'Zielony Dwór Armatura Sp. z o.o.',
    country: 'Poland',
    flag: 'pl',
    email: 'marta@zielony-dwor.example',
    tags: ['已验证邮箱'],
    product: '闸阀',
    hoursAgo: 22,
    willWrite: words('Our train arrives at 10:42. We are three people.', '我们的火车 10:42 到，一共三个人。'),
    lines: [
      buyer('Can we visit your factory next Wednesday?', '我们下周三可以参观工厂吗？'),
      seller('Of course. I will arrange a pick-up from Wenzhou station.'),
    ],
  },
  {
    name: 'Rahul Joshi',
    company: 'Sahyadri Peak Flow Systems Pvt. Ltd.',
    country: 'India',
    flag: 'in',
    email: 'rahul@sahyadri-peak.example',
    tags: [],
    product: '蝶阀',
    hoursAgo: 31,
    willWrite: words('DN200, class 300. We need 12 pieces by March.', 'DN200，300 磅级。三月前需要 12 只。'),
    lines: [
      buyer('Please share the catalog for triple offset butterfly valves.', '请分享三偏心蝶阀的目录。'),
      seller(attachment('catalog.pdf', '2.4 MB')),
      seller('Attached. Which size and pressure class do you need?'),
    ],
  },
  {
    name: 'Grace Thornton',
    company: 'Redgum Flat Water Products Pty Ltd',
    country: 'Australia',
    flag: 'au',
    email: 'grace@redgum-flat.example',
    tags: ['新买家'],
    product: '止回阀',
    hoursAgo: 50,
    willWrite: words('Could we begin with 30 as a trial?', '可以先订 30 只试用吗？'),
    lines: [
      buyer(
        'Is the minimum order for check valves really 100 pieces?',
        '止回阀的最低起订量真的是 100 只吗？',
      ),
    ],
  },
  {
    name: 'Emre Polat',
    company: 'Boğaz Yolu Vana A.Ş.',
    country: 'Turkey',
    flag: 'tr',
    email: 'emre@bogaz-yolu.example',
    tags: ['高活跃'],
    product: '球阀',
    hoursAgo: 73,
    lines: [
      buyer('We received the samples. One of them drips at the flange.', '样品收到了，其中一只法兰处滴漏。'),
      buyer(photo('leak.svg')),
      seller('Sorry about that. A new one will leave today at our cost.'),
      buyer('Thank you. The rest look good, we will test next week.', '谢谢，其余的很好，下周测试。'),
    ],
  },
  {
    name: 'Thandi Mokoena',
    company: 'Highveld Star Mining Supplies (Pty) Ltd',
    country: 'South Africa',
    flag: 'za',
    email: 'thandi@highveld-star.example',
    tags: ['已验证邮箱', '回头客'],
    product: '闸阀',
    hoursAgo: 120,
    transferred: [
      buyer(
        'We bought 40 gate valves from you two years ago. Is Mr Chen still there?',
        '我们两年前向你们买过 40 只闸阀。陈先生还在吗？',
      ),
      seller('This is Chen. I have moved to our factory; my colleague Lin will look after you.'),
      buyer('Thank you, I will write to Lin.', '谢谢，我会联系林先生。'),
    ],
    lines: [
      buyer('Do you make rubber lined knife gate valves for slurry?', '你们做用于矿浆的衬胶刀闸阀吗？'),
      seller('Yes, DN80 to DN600. What is the solids content?'),
      buyer('About 35 percent.', '大约 35%。'),
    ],
  },
];
