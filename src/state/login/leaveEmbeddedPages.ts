import {triggerOvraLogoutEvent} from '@/onetalk/eventHub';
import {resetInbox} from '@/onetalk/resetInbox';

/** Who signs in next must not find the last user's inbox or web pages open. */
export async function leaveEmbeddedPages(): Promise<void> {
  triggerOvraLogoutEvent();
  await resetInbox();
}
