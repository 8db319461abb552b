import type {AnalysisBlock, KeyContact, ProspectCompany, TradeRecord} from '../data/records.ts';
import {DAY} from '../data/time.ts';
import {countryByCode, type Country} from './countries.ts';
import type {Product} from './products.ts';
import type {Random} from './random.ts';

const INDUSTRIES = [
  '阀门与管件分销',
  '石油天然气工程',
  '水处理与市政供水',
  '化工设备',
  '电力与热力',
  '船舶配套',
  '矿山设备',
  '食品饮料设备',
];
const EMPLOYEES = ['11-50', '51-200', '51-200', '201-500', '501-1000'];
const TITLES = [
  'Purchasing Manager',
  'Head of Procurement',
  'Managing Director',
  'Project Engineer',
  'Supply Chain Manager',
];

const latin = (text: string) =>
  text
    .replace(/[ıİ]/g, 'i')
    .replace(/ø/g, 'o')
    .replace(/ł/g, 'l')
    .replace(/ß/g, 'ss')
    .normalize('NFD')
    .replace(/[^A-Za-z0-9 -]/g, '')
    .toLowerCase();

function makeContacts(random: Random, country: Country, domain: string, locked: boolean): KeyContact[] {
  const people: KeyContact[] = random.some(TITLES, random.between(1, 3)).map(title => {
    const first = random.pick(country.firstNames);
    const last = random.pick(country.lastNames);
    const address = `${latin(first)}.${latin(last).replace(/ /g, '')}@${domain}`;
    return {
      name: `${first} ${last}`,
      title,
      email: address,
      linkedin: random.chance(0.6)
        ? `https://linkedin.example/in/${latin(`${first}-${last}`).replace(/ /g, '')}`
        : '',
      email_status: random.pick(['valid', 'valid', 'valid', 'unknown', 'invalid']),
      email_locked: locked,
    };
  });
  // Nobody holds two posts.
  return people.filter(({name}, at) => people.findIndex(person => person.name === name) === at);
}

function makeTradeRecords(
  random: Random,
  country: Country,
  product: Product,
  count: number,
  now: number,
): TradeRecord[] {
  const dates = Array.from({length: count}, () => now - random.between(20, 420) * DAY).toSorted(
    (a, b) => b - a,
  );
  return dates.map((date, at) => {
    const fromChina = random.chance(0.75);
    return {
      id: `td-${random.between(100_000, 999_999)}-${at + 1}`,
      role: 'importer',
      date: new Date(date).toISOString().slice(0, 10),
      hsCode: [product.hsCode],
      goodsDesc: [random.pick(product.goods)],
      countryOfOrigin: fromChina ? 'China' : 'India',
      countryOfDestination: country.english,
      placeOfOriginCn: fromChina ? '中国' : '印度',
      placeOfDestinationCn: country.name,
      sumOfUsd: random.between(60, 1900) * 50 + random.between(0, 99) / 100,
    };
  });
}

/** The sum of the records in "万美元". */
export function totalTrade(records: TradeRecord[]): string {
  const usd = records.reduce((sum, row) => sum + Number(row.sumOfUsd), 0);
  return `${(usd / 10_000).toFixed(1)} 万美元`;
}

/** The assistant's view of a company: why it fits, what speaks against it, how to begin. */
export function analyse(company: ProspectCompany, country: Country, product: Product): AnalysisBlock[] {
  const records = company.trade_record;
  const latest = records[0];
  const fit = {p1: '高', p2: '中', p3: '一般', '': '待定'}[company.priority];
  return [
    {
      type: 'text',
      title: '一句话结论',
      data: `**${company.display_name}** 是${country.name}的${company.industry}企业，与我们的${product.name}匹配度**${fit}**。${
        latest
          ? `近 14 个月有 ${records.length} 笔相关进口，合计约 ${totalTrade(records)}。`
          : '暂未查到公开的进口记录，建议先用样品试探需求。'
      }`,
    },
    {
      type: 'list',
      title: '关键事实',
      data: [
        {
          label: '主营业务',
          value: company.industry,
          evidence: `官网产品目录含 ${company.key_words.join('、')}`,
        },
        {label: '公司规模', value: `${company.employees} 人`},
        {
          label: '采购来源',
          value: records.some(row => row.countryOfOrigin === 'China') ? '已有中国供应商' : '尚未从中国采购',
          evidence: latest && `${latest.date} 进口 ${latest.goodsDesc.join('、')}`,
        },
        {label: '适用标准', value: product.standard},
      ],
    },
    {
      type: 'text',
      title: '切入建议',
      data: `1. 先联系 ${company.key_contact[0]?.title ?? '采购负责人'}，附上${product.name}的型号对照表和两份同行业案例。\n2. ${country.note}\n3. 首封邮件控制在 120 词以内，明确给出样品周期和价格有效期。`,
    },
  ];
}

/** The same in the flat form: headings with a text each. */
export function factsAbout(company: ProspectCompany, product: Product): Record<string, unknown> {
  const {trade_record: records} = company;
  return {
    行业: company.industry,
    所在地: company.location,
    员工人数: company.employees,
    主营产品: company.key_words.join('、'),
    适用标准: product.standard,
    采购概况: records[0]
      ? `近期进口 **${records.length} 笔**，合计 ${totalTrade(records)}，最近一笔在 ${records[0].date}。`
      : '暂无公开进口记录',
    制裁与诉讼: '未发现异常',
  };
}

const VALVE_KEY_WORDS = ['actuator', 'flange', 'pipe fittings', 'water treatment', 'oil and gas', 'HVAC'];

/** A company that could be real, in this country and this trade. */
export function makeCompany(
  random: Random,
  country: Country,
  product: Product,
  now: number,
  knownName?: string,
): Omit<ProspectCompany, 'id' | 'user_id' | 'created_at' | 'tags' | 'chats' | 'chat_card_ids' | 'is_read'> {
  const {buyers} = product;
  const name = random.pick(country.names);
  const trade = random.pick(buyers?.trades ?? country.trades);
  const address = latin(knownName ?? `${name} ${trade.split(/ (?:&|y) /)[0]}`).trim();
  const domain = `${address.replace(/ +/g, '-') || 'company'}.example`;
  const [city, localCity] = random.pick(country.cities);
  const buys = random.chance(0.75);
  const handle = domain.replace('.example', '');
  const social = (site: string, probability: number) =>
    random.chance(probability) ? `https://${site}.example/${handle}` : '';
  const phone = `${country.phone} ${random.between(200, 999)} ${random.between(1000, 9999)}`;
  return {
    display_name: knownName ?? `${name} ${trade} ${random.pick(country.forms)}`,
    domain,
    priority: random.pick(['p1', 'p1', 'p2', 'p2', 'p2', 'p3', '']),
    prospect_type: random.pick(['importer', 'importer', 'importer', 'importer,exporter', 'exporter']),
    industry: random.pick(buyers?.industries ?? INDUSTRIES),
    employees: random.pick(EMPLOYEES),
    location: `${country.name}${city} · ${localCity}`,
    phone,
    country_code: country.code,
    email_addresses: [`info@${domain}`, ...(random.chance(0.4) ? [`sales@${domain}`] : [])],
    key_words: [product.english, ...random.some(buyers?.keyWords ?? VALVE_KEY_WORDS, 3)],
    facebook: social('facebook', 0.5),
    linkedin: social('linkedin', 0.8),
    twitter: social('twitter', 0.25),
    instagram: social('instagram', 0.25),
    crunchbase: social('crunchbase', 0.2),
    whatsapp: random.chance(0.4) ? `https://wa.example/${phone.replace(/\D/g, '')}` : '',
    key_contact: makeContacts(random, country, domain, random.chance(0.7)),
    trade_record: buys ? makeTradeRecords(random, country, product, random.between(2, 9), now) : [],
  };
}

export const countryOf = (company: ProspectCompany): Country => countryByCode(company.country_code);
