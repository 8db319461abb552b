import {useNavigationContext} from '../NavigationProvider';
import {statusOf, useRepliesTo, type Buyer} from './keptReplies';

/** Whether a reply to this buyer has not gone out, or may not have. */
export function useReplyTrouble(buyer: Buyer): 'error' | 'uncertain' | undefined {
  const replies = useRepliesTo(buyer);
  return useNavigationContext(({aliRepliesUnderway}) => {
    const statuses = replies?.map(reply => statusOf(reply, aliRepliesUnderway.has(reply.at))) ?? [];
    return (['error', 'uncertain'] as const).find(trouble => statuses.includes(trouble));
  });
}
