import type {InquirerListItem} from './types';

export const inquirerTitle = ({id, inquirer_name: name}: Pick<InquirerListItem, 'id' | 'inquirer_name'>) =>
  name.trim() || `询盘人 ${id}`;
