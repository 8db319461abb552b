export interface Product {
  /** Chinese name, as questions have it. */
  name: string;
  english: string;
  hsCode: string;
  standard: string;
  /** Goods as customs papers describe them. */
  goods: string[];
  /** Who buys it, where that is not the valve trade. */
  buyers?: {
    /** Parts of their names. */
    trades: string[];
    industries: string[];
    keyWords: string[];
  };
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

const ANY_VALVE: Product = {
  name: '工业阀门',
  english: 'industrial valve',
  hsCode: '848180',
  standard: 'API / EN / GB',
  goods: PRODUCTS.flatMap(product => product.goods.slice(0, 1)),
};

/** What the assistant's sample questions ask about. */
const SAMPLE_PRODUCTS: Product[] = [
  {
    name: '活塞杆',
    english: 'piston rod',
    hsCode: '841290',
    standard: 'ISO 4393 / ISO 286 f7',
    goods: ['CHROME PLATED PISTON ROD CK45 D40', 'INDUCTION HARDENED PISTON ROD D60'],
    buyers: {
      trades: ['Hydraulics', 'Cylinders', 'Fluid Power'],
      industries: ['液压油缸制造', '工程机械配套', '农业机械'],
      keyWords: ['hydraulic cylinder', 'seal kit', 'honed tube', 'construction machinery'],
    },
  },
  {
    name: '铜版纸',
    english: 'coated paper',
    hsCode: '481019',
    standard: 'ISO 536 / FSC',
    goods: ['COATED ART PAPER 128GSM IN SHEETS', 'GLOSSY ART PAPER 157GSM 787X1092'],
    buyers: {
      trades: ['Paper', 'Packaging', 'Printing'],
      industries: ['纸张分销', '商业印刷', '包装制品'],
      keyWords: ['art paper', 'offset printing', 'packaging', 'stationery'],
    },
  },
  {
    name: 'NOx传感器',
    english: 'NOx sensor',
    hsCode: '902710',
    standard: 'Euro VI / ISO 16750',
    goods: ['NOX SENSOR 24V FOR TRUCK', 'UREA PUMP FOR SCR SYSTEM'],
    buyers: {
      trades: ['Auto Parts', 'Truck Parts', 'Automotive'],
      industries: ['汽车零部件分销', '商用车维修', '后处理系统'],
      keyWords: ['SCR system', 'urea pump', 'truck spare parts', 'exhaust aftertreatment'],
    },
  },
];

/** Stands for the trade of a company of which nothing is known but its name. */
export const HOUSEHOLD_GOODS: Product = {
  name: '家居日用品',
  english: 'household product',
  hsCode: '392490',
  standard: 'EN 71 / REACH',
  goods: ['PLASTIC STORAGE BOX WITH LID', 'BAMBOO KITCHEN ORGANIZER', 'COTTON TOWEL SET'],
  buyers: {
    trades: ['Home', 'Living', 'Trading'],
    industries: ['家居用品电商', '日用百货批发', '礼品与文具'],
    keyWords: ['home storage', 'kitchenware', 'textiles', 'e-commerce'],
  },
};

export const ALL_PRODUCTS = [...PRODUCTS, ...SAMPLE_PRODUCTS, HOUSEHOLD_GOODS];

/** The product that a question names, if only by its customs number. */
export function findProduct(text: string): Product {
  return ALL_PRODUCTS.find(({name, hsCode}) => text.includes(name) || text.includes(hsCode)) ?? ANY_VALVE;
}
