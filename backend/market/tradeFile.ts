import type {ProspectCompany, TradeFile} from '../data/records.ts';
import {DAY, serverTime} from '../data/time.ts';
import {countryOf} from './companies.ts';
import {PRODUCTS} from './products.ts';
import {Random} from './random.ts';

const SUPPLIERS = [
  'WENZHOU HENGYUAN VALVE CO LTD',
  'ZHEJIANG LANTERN FLUID CO LTD',
  'TIANJIN NORTH GATE VALVE',
  'PUNE RIVERSTONE CASTINGS',
];
const PORTS = ['Ningbo', 'Shanghai', 'Qingdao', 'Tianjin'];

/** What customs data tell about a company, as the provider's file has it. */
export function makeTradeFile(company: ProspectCompany, now: number): TradeFile {
  const random = new Random(company.display_name);
  const country = countryOf(company);
  const trade_data = Array.from({length: random.between(24, 60)}, (_, at) => {
    const product = random.pick(PRODUCTS);
    const isImport = random.chance(0.85);
    return {
      id: `tf-${company.id}-${at + 1}`,
      catalog: isImport ? ('imports' as const) : ('exports' as const),
      date: new Date(now - random.between(5, 720) * DAY).toISOString().slice(0, 10),
      sumOfUsd: random.between(80, 2400) * 50,
      goodsDesc: [random.pick(product.goods)],
      hsCode: [product.hsCode],
      quantity: random.between(20, 1200),
      quantityUnit: random.pick(['PCS', 'KG', 'SET']),
      exporter: isImport ? random.pick(SUPPLIERS) : company.display_name.toUpperCase(),
      portOfDeparture: isImport ? random.pick(PORTS) : random.pick(country.ports),
      portOfArrival: isImport ? random.pick(country.ports) : random.pick(PORTS),
    };
  }).toSorted((a, b) => (a.date < b.date ? 1 : -1));
  const totalImportTrades = trade_data.filter(row => row.catalog === 'imports').length;
  return {
    query_company_name: company.display_name,
    updated_at: serverTime(now),
    basic_info: {
      name: company.display_name,
      localName: company.display_name,
      businessAddress: `${random.between(3, 190)} Harbour Road, ${company.location.split(' · ')[1] ?? ''}, ${country.english}`,
      country: country.english,
      industry: company.industry,
      status: '存续',
      website: company.domain,
      taxNo: String(random.between(100_000_000, 999_999_999)),
      europeanVatNo: ['DE', 'IT', 'PL'].includes(country.code)
        ? `${country.code}${random.between(100_000_000, 999_999_999)}`
        : '',
      businessDesc: `${company.industry}，主要经营 ${company.key_words.join('、')}，客户覆盖${country.name}及周边市场。`,
      incorporationDate: `${random.between(1978, 2016)}-0${random.between(1, 9)}-1${random.between(0, 9)}`,
      contactMethods: [
        {type: 'phone', value: company.phone},
        {type: 'fax', value: company.phone.replace(/\d$/, '9')},
      ],
      totalImportTrades,
      totalExportTrades: trade_data.length - totalImportTrades,
    },
    contacts: company.key_contact.map((person, at) => ({
      id: `tc-${company.id}-${at + 1}`,
      name: person.name,
      status: person.email_status === 'valid' ? 'WHITE' : 'GREY',
      positionTag: person.title.includes('Purchas') || person.title.includes('Procure') ? '采购' : '管理',
      position: person.title,
      email: person.email_locked ? '' : person.email,
      location: company.location,
    })),
    trade_data,
  };
}
