/** Stores on the backend what was read from the page. */
import {
  addInquiryMessagesByAliId,
  batchUpsertInquirersFromSessions,
  createInquirer,
  createInquirerDataBatch,
  type Inquirer,
  type InquirerDataItem,
  type InquiryMessageUpload,
} from '@/api/inquirers';
import {failureText} from '@/core/request/failureText';
import type {SessionDetail, SessionMessage, SessionMeta} from '../protocol';

const upsertOf = (cid: string, session: SessionMeta | SessionDetail) => ({
  ali_inquirer_id: cid,
  owner_ali_id: session.ownerAliId,
  unread_count: session.unreadCount,
  last_message_content: session.lastMessageContent,
});

function dataItemsOf({name, customerCardInfo: card, customerActivity}: SessionDetail): InquirerDataItem[] {
  // An item replaces what is stored, so what the page does not show is left out.
  const shown = Object.entries({
    'inquiry.company.name': card?.companyName,
    'inquiry.contact.email': card?.email,
    'inquiry.contact.country': card?.countryName,
    'inquiry.contact.registration_time': card?.registrationTime,
    'inquiry.contact.buyer_tags': card?.buyerTags.length && card.buyerTags,
    'inquiry.contact.activity_90_days': customerActivity,
  }).filter(([, value]) => value);
  return [['inquiry.contact.name', name] as const, ...shown].map(([key, value]) => ({
    key,
    value,
    ref: 'alibaba',
  }));
}

const uploadFormOf = (message: SessionMessage): InquiryMessageUpload['messages'][number] => ({
  ali_message_id: message.messageId,
  type: message.role,
  content_type: message.contentType,
  content: message.content,
  timestamp: message.time,
  url_list: message.urls ?? [],
  translated_content: message.translatedContent,
  name: message.name,
  content_payload: message.contentPayload ?? null,
});

/** Stores a conversation's buyer. Null when that failed. */
export async function createInquirerAndData(detail: SessionDetail): Promise<Inquirer | null> {
  if (!detail.cid) {
    console.warn('[OneTalk:createInquirerAndData] No inquirer ID found in session');
    return null;
  }
  try {
    const inquirer = await createInquirer(upsertOf(detail.cid, detail));
    if (!inquirer) throw new Error('The reply holds no inquirer');
    if (inquirer.id) await createInquirerDataBatch(inquirer.id, dataItemsOf(detail));
    console.info('[OneTalk:createInquirerAndData] Created or verified inquirer', detail.cid);
    return inquirer;
  } catch (failure) {
    console.error(
      `[OneTalk:createInquirerAndData] Error processing session ${detail.cid}:`,
      failureText(failure),
    );
    return null;
  }
}

/** Uploads a conversation's messages, and tells how many. */
export async function processSessionMessages(detail: SessionDetail): Promise<number> {
  const {cid, messages} = detail;
  if (messages.length === 0) return 0;
  console.info(
    `[OneTalk:processSessionMessages] Uploading ${messages.length} messages for`,
    cid,
    detail.hasReachedTop,
  );
  await addInquiryMessagesByAliId(cid, {
    messages: messages.map(uploadFormOf),
    owner_ali_id: detail.ownerAliId,
    unread_count: detail.unreadCount,
    last_message_content: detail.lastMessageContent,
    fully_sync: detail.hasReachedTop,
  });
  console.info(`[OneTalk:processSessionMessages] Stored ${messages.length} messages for`, cid);
  return messages.length;
}

/** Stores one conversation. False when its buyer could not be stored; fails when its messages could not. */
export async function handleSessionUpdated(detail: SessionDetail): Promise<boolean> {
  if (!(await createInquirerAndData(detail))) return false;
  try {
    await processSessionMessages(detail);
    return true;
  } catch (failure) {
    console.error('[OneTalk:handleSessionUpdated] Failed to process session update:', failureText(failure));
    throw failure;
  }
}

/** Stores the rows of the list in one request. */
export async function handleSessionsUpdatedBatch(sessions: readonly SessionMeta[] = []): Promise<void> {
  const rows = sessions.flatMap(session =>
    session.cid ? {...upsertOf(session.cid, session), inquirer_name: session.name} : [],
  );
  if (rows.length === 0) return;
  try {
    await batchUpsertInquirersFromSessions(rows);
    console.info('[OneTalk:handleSessionsUpdatedBatch] Successfully processed', rows.length, 'sessions');
  } catch (failure) {
    console.error(
      '[OneTalk:handleSessionsUpdatedBatch] Failed to batch sync sessions:',
      failureText(failure),
    );
    throw failure;
  }
}
