import type {ReactNode} from 'react';
import {useEmailContext} from '@/state/email/EmailProvider';
import {shownPaging} from '@/state/email/pages';
import {RetryLine} from '@/ui/states/RetryLine';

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
  if (further === 'coming') return waiting;
  if (further === 'lost') return <RetryLine onRetry={loadMoreEmails} />;
  return hasMore ? null : end;
}
