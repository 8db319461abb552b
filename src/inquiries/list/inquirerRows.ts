import {searchFormOf} from '@/core/text';
import type {InquirerListItem} from '@/state/workspace/inquiries/types';

export interface InquirerRowProps {
  inquirer: InquirerListItem;
  isSelected: boolean;
  onPress: (inquirer: InquirerListItem) => void;
}

export const inquirerKey = ({id}: InquirerListItem) => String(id);

/** By name, company and last message in any case, or by id as it is typed. The companies are given by conversation. */
export function searchInquirers(
  inquirers: InquirerListItem[],
  query: string,
  companies?: ReadonlyMap<string, string>,
): InquirerListItem[] {
  const sought = query.trim();
  if (!sought) return inquirers;
  const wanted = searchFormOf(query);
  const says = (text?: string) => searchFormOf(text).includes(wanted);
  return inquirers.filter(
    ({id, inquirer_name: name, last_message_content: message}) =>
      [name, message, companies?.get(id)].some(says) || id.includes(sought),
  );
}
