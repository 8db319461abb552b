import type {InquirerListItem} from './types';

export const inquirerTitle = ({id, inquirer_name: name}: InquirerListItem) => name.trim() || `询盘人 ${id}`;
