import {webBaseAddress} from '@/core/request/addresses';
import type {ChatStreamRequest} from '../types';
import type {EventStreamRequest} from './eventStream';

/** The request as the backend expects it. The last event id tells a resume where to go on. */
export function buildStreamRequest(
  request: ChatStreamRequest,
  lastEventId: string | undefined,
  deviceHeaders: Record<string, string>,
): EventStreamRequest {
  const {chatId, accessToken, userId, isResume = false} = request;
  const resumeFrom = (isResume && lastEventId) || '';
  const query = `check=${isResume}${resumeFrom && `&lastEventId=${encodeURIComponent(resumeFrom)}`}`;
  return {
    address: `${webBaseAddress}/chats/${encodeURIComponent(chatId)}/messages?${query}`,
    headers: {
      'Content-Type': 'application/json',
      Authorization: `Bearer ${accessToken}`,
      ...deviceHeaders,
    },
    body: JSON.stringify({
      message: request.message ?? 'empty',
      user_id: userId,
      accessToken,
      lastEventId: resumeFrom,
      conversationId: chatId,
      files: request.files ?? [],
      resume_value: request.resume_value ?? null,
      message_id: request.message_id ?? null,
      is_tendata_enabled: request.is_tendata_enabled ?? true,
      is_hunter_enabled: request.is_hunter_enabled ?? true,
      quotes: request.quotes ?? [],
    }),
  };
}

/** Asks for the rest of the answer that the request began, and for nothing new. */
export function buildResumeRequest(request: ChatStreamRequest): ChatStreamRequest {
  const {chatId, accessToken, userId, is_tendata_enabled, is_hunter_enabled} = request;
  return {chatId, accessToken, userId, is_tendata_enabled, is_hunter_enabled, message: '', isResume: true};
}
