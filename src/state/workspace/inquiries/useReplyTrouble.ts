import {statusOf, useRepliesTo, type Buyer} from './keptReplies';

/** Whether a reply to this buyer has not gone out, or may not have. */
export function useReplyTrouble(buyer: Buyer): 'error' | 'uncertain' | undefined {
  const statuses = useRepliesTo(buyer)?.map(statusOf) ?? [];
  return (['error', 'uncertain'] as const).find(trouble => statuses.includes(trouble));
}
