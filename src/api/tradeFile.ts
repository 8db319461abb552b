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
  sumOfUsd?: number;
  goodsDesc?: string[] | null;
  hsCode?: string[] | null;
  quantity?: number;
  quantityUnit?: string;
  exporter?: string;
  portOfDeparture?: string;
  portOfArrival?: string;
}
