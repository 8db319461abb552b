import {aNumber, asItCame, aText, each, needed, orElse, recordOf} from '@/core/readers';
import type {AppVersionItem, Conversation, FileItem} from './types';

export const readConversationRecord = recordOf<Conversation>({
  id: needed(aNumber),
  name: orElse(aText, ''),
  ...each(aNumber, 'prospect_company_count', 'report_count', 'chat_card_id', 'inquirer_id'),
  ...each(
    aText,
    'user_id',
    'latest_message',
    'last_message_created_at',
    'created_at',
    'updated_at',
    'company_name',
  ),
  ...each(aText, 'chat_card_name', 'chat_card_title', 'ali_inquirer_id', 'inquirer_name'),
  ...each(aText, 'inquirer_company_name', 'inquirer_country', 'inquirer_email', 'inquirer_phone'),
  ...each(aText, 'inquirer_position', 'contacts_auto_approve_before', 'contacts_auto_reject_before'),
});

const readFileMeta = recordOf<FileItem['meta']>({
  file_name: orElse(aText, ''),
  type: aText,
  tendata_id: aNumber,
});

export const readFileRecord = recordOf<FileItem>({
  id: needed(aNumber),
  chat_id: orElse(aNumber, 0),
  ...each(orElse(aText, ''), 'user_id', 'updated_at', 'key', 'url'),
  ...each(aText, 'chat_name', 'inquirer_name', 'company_name', 'created_at'),
  feedback_type: asItCame,
  favorite_item_id: aNumber,
  meta: orElse(readFileMeta, {file_name: ''}),
});

export const readAppVersion = recordOf<AppVersionItem>({
  id: aNumber,
  ...each(orElse(aText, ''), 'version', 'created_at', 'changelog'),
});
