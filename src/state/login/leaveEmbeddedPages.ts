import {isPureWeb} from '@/core/platform';
import {triggerOvraLogoutEvent} from '@/onetalk/eventHub';

/** Who signs in next must not find the last user's inbox or web pages open. */
export async function leaveEmbeddedPages(): Promise<void> {
  triggerOvraLogoutEvent();
  if (isPureWeb()) return;
  // Fetched with the inbox itself: whoever only signs in has no use for it.
  const {resetInbox} = await import('@/onetalk/resetInbox');
  await resetInbox();
}
