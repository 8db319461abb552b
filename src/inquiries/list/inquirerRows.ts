import type {InquirerListItem} from '@/state/workspace/inquiries/types';

export interface InquirerRowProps {
  inquirer: InquirerListItem;
  isSelected: boolean;
  onPress: (inquirer: InquirerListItem) => void;
}

export const inquirerKey = ({id}: InquirerListItem) => String(id);

export const inquirerTitle = ({id, inquirer_name: name}: InquirerListItem) => name.trim() || `询盘人 ${id}`;

/** By name and last message in any case, or by id as it is typed. */
export function searchInquirers(inquirers: InquirerListItem[], query: string): InquirerListItem[] {
  if (!query) return inquirers;
  const sought = query.toLowerCase();
  return inquirers.filter(
    ({id, inquirer_name: name, last_message_content: message}) =>
      [name, message].some(text => text.toLowerCase().includes(sought)) || id.includes(query),
  );
}
