import type {InquirerListItem} from './types';

export const findListed = (rows: readonly InquirerListItem[], aliInquirerId: string | number) =>
  rows.find(row => row.ali_inquirer_id === String(aliInquirerId));
