export interface Product {
  /** Chinese name, as questions have it. */
  name: string;
  english: string;
  hsCode: string;
  standard: string;
  /** Goods as customs papers describe them. */
  goods: string[];
}

export const PRODUCTS: Product[] = [
  {
    name: '球阀',
    english: 'ball valve',
    hsCode: '848180',
    standard: 'API 6D / ISO 17292',
    goods: ['BALL VALVE 2IN CLASS 150 WCB', 'FLOATING BALL VALVE DN50 PN40', 'TRUNNION BALL VALVE 8IN'],
  },
  {
    name: '蝶阀',
    english: 'butterfly valve',
    hsCode: '848180',
    standard: 'API 609 / EN 593',
    goods: [
      'WAFER BUTTERFLY VALVE DN200',
      'TRIPLE OFFSET BUTTERFLY VALVE 12IN',
      'LUG BUTTERFLY VALVE EPDM SEAT',
    ],
  },
  {
    name: '闸阀',
    english: 'gate valve',
    hsCode: '848180',
    standard: 'API 600 / EN 1984',
    goods: [
      'GATE VALVE RESILIENT SEATED DN150',
      'API 600 GATE VALVE 6IN CLASS 300',
      'KNIFE GATE VALVE DN250',
    ],
  },
  {
    name: '止回阀',
    english: 'check valve',
    hsCode: '848130',
    standard: 'API 594 / EN 12334',
    goods: ['DUAL PLATE CHECK VALVE 6IN', 'SWING CHECK VALVE DN100 PN16', 'SILENT CHECK VALVE SS316'],
  },
  {
    name: '调节阀',
    english: 'control valve',
    hsCode: '848180',
    standard: 'IEC 60534',
    goods: ['PNEUMATIC CONTROL VALVE DN80', 'GLOBE CONTROL VALVE WITH POSITIONER'],
  },
  {
    name: '安全阀',
    english: 'safety valve',
    hsCode: '848140',
    standard: 'API 526 / ISO 4126',
    goods: ['SPRING LOADED SAFETY VALVE 1.5X2', 'PRESSURE RELIEF VALVE DN40'],
  },
];

export const ANY_VALVE: Product = {
  name: '工业阀门',
  english: 'industrial valve',
  hsCode: '848180',
  standard: 'API / EN / GB',
  goods: PRODUCTS.flatMap(product => product.goods.slice(0, 1)),
};

export function findProduct(text: string): Product {
  return PRODUCTS.find(product => text.includes(product.name)) ?? ANY_VALVE;
}
