import {
  aNumber,
  asItCame,
  aText,
  aTextOrNumber,
  each,
  listOf,
  needed,
  orElse,
  recordOf,
} from '@/core/readers';

/** One company's customs data. Any member but the company's name may be missing. */
export interface TendataCompanyFile {
  query_company_name: string;
  updated_at?: string;
  basic_info?: TendataBasicInfo | null;
  contacts?: TendataContact[] | null;
  trade_data?: TendataTrade[] | null;
}

export interface TendataBasicInfo {
  name?: string;
  localName?: string;
  businessAddress?: string;
  country?: string;
  industry?: string;
  status?: string;
  website?: string;
  taxNo?: string;
  europeanVatNo?: string;
  businessDesc?: string;
  incorporationDate?: string;
  contactMethods?: {type: string; value: string}[] | null;
  totalImportTrades?: number;
  totalExportTrades?: number;
}

export interface TendataContact {
  id: string;
  name?: string;
  /** "WHITE" marks a checked contact. */
  status?: string;
  positionTag?: string;
  position?: string;
  email?: string;
  location?: string;
}

export interface TendataTrade {
  id: number;
  catalog?: 'imports' | 'exports';
  date?: string;
  /** An amount that comes as a text is written already. */
  sumOfUsd?: number | string;
  goodsDesc?: string[] | null;
  hsCode?: string[] | null;
  quantity?: number | string;
  quantityUnit?: string;
  exporter?: string;
  portOfDeparture?: string;
  portOfArrival?: string;
}

const readBasicInfo = recordOf<TendataBasicInfo>({
  ...each(aText, 'name', 'localName', 'businessAddress', 'country', 'industry', 'status', 'website'),
  ...each(aText, 'taxNo', 'europeanVatNo', 'businessDesc', 'incorporationDate'),
  ...each(aNumber, 'totalImportTrades', 'totalExportTrades'),
  contactMethods: listOf(recordOf({type: orElse(aText, ''), value: needed(aText)})),
});

const readContact = recordOf<TendataContact>({
  id: asItCame,
  ...each(aText, 'name', 'status', 'positionTag', 'position', 'email', 'location'),
});

const readTrade = recordOf<TendataTrade>({
  ...each(asItCame, 'id', 'catalog'),
  ...each(aText, 'date', 'quantityUnit', 'exporter', 'portOfDeparture', 'portOfArrival'),
  ...each(aTextOrNumber, 'sumOfUsd', 'quantity'),
  ...each(listOf(aText), 'goodsDesc', 'hsCode'),
});

export const readTradeFile = recordOf<TendataCompanyFile>({
  query_company_name: orElse(aText, ''),
  updated_at: aText,
  basic_info: readBasicInfo,
  contacts: listOf(readContact),
  trade_data: listOf(readTrade),
});
