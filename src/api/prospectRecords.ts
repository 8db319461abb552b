import {aFlag, aNumber, asItCame, aText, each, listOf, needed, orElse, recordOf} from '@/core/readers';
import type {CompanyChatLink, ProspectCompany, ProspectKeyContact, ProspectTag} from './prospects';

export const readTag = recordOf<ProspectTag>({
  id: needed(aNumber),
  name: orElse(aText, ''),
  ...each(aText, 'color', 'user_id'),
  sort_order: aNumber,
  is_deleted: aFlag,
});

type LinkedChat = NonNullable<CompanyChatLink['chat']>;
type LinkedFile = NonNullable<CompanyChatLink['files']>[number];

const readChatLink = recordOf<CompanyChatLink>({
  chat_id: aNumber,
  chat: recordOf<LinkedChat>({id: needed(aNumber), ...each(aText, 'name', 'created_at')}),
  files: listOf(
    recordOf<LinkedFile>({
      id: orElse(aNumber, 0),
      key: orElse(aText, ''),
      meta: recordOf<{file_name?: string}>({file_name: aText}),
    }),
  ),
  additional_info: asItCame,
});

export const readCompany = recordOf<ProspectCompany>({
  id: needed(aNumber),
  ...each(aText, 'user_id', 'display_name', 'domain', 'priority', 'prospect_type', 'industry', 'employees'),
  ...each(aText, 'location', 'phone', 'country_code', 'created_at'),
  ...each(aText, 'facebook', 'linkedin', 'twitter', 'instagram', 'crunchbase', 'whatsapp'),
  ...each(listOf(aText), 'email_addresses', 'key_words'),
  is_read: aFlag,
  // The entries of these two have rules of their own, beside their cards.
  key_contact: listOf(asItCame<ProspectKeyContact>),
  trade_record: listOf(asItCame),
  tags: listOf(readTag),
  chat_card_id: aNumber,
  chat_card_ids: listOf(aNumber),
  chats: listOf(readChatLink),
});
