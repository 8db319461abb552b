import type {SessionDetail} from '@/onetalk/protocol';
import {seeConversation} from '@/onetalk/sync/unreadNews';
import {isInView} from '@/onetalk/sync/unseen';
import type {StoreAccess} from '../storeAccess';
import {findListed} from './findListed';

/** What the user has in front of him is read. The page tells that itself only of the rows that it has drawn. */
export function markSeen({get, set}: StoreAccess, {cid, isComing}: SessionDetail): void {
  if (isComing || !isInView(cid)) return;
  seeConversation(cid);
  if (!findListed(get().aliInquirers, cid)?.unread_count) return;
  set({
    aliInquirers: get().aliInquirers.map(row =>
      row.ali_inquirer_id === cid
        ? {...row, unread_count: 0, sessionMeta: {...row.sessionMeta, unreadCount: 0}}
        : row,
    ),
  });
}
