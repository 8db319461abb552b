import type {ReactNode} from 'react';
import {useEmailContext} from '@/state/email/EmailProvider';
import {shownPaging, shownRefusal} from '@/state/email/pages';
import {RetryLine} from '@/ui/states/RetryLine';
import {useRetryByItself} from '@/ui/states/useRetryByItself';

interface ListEndProps {
  /** While a further page is on its way. */
  waiting: ReactNode;
  /** When there is none. */
  end: ReactNode;
}

/** What stands under the open folder's rows. */
export function ListEnd({waiting, end}: ListEndProps) {
  const {further, hasMore} = useEmailContext(shownPaging);
  const loadMoreEmails = useEmailContext(email => email.loadMoreEmails);
  const isRefused = useEmailContext(shownRefusal) !== '';
  // The page that did not come may have been read from the top since.
  const isLost = further === 'lost' && hasMore === true;
  useRetryByItself(isLost && !isRefused, loadMoreEmails);
  if (further === 'coming') return waiting;
  if (isLost) return <RetryLine onRetry={loadMoreEmails} />;
  return hasMore ? null : end;
}
