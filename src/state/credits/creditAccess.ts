import type {ClientResult} from '@/api/results';
import type {Questions} from '@/core/questions';
import type {AuthData} from '@/core/session/types';
import type {CreditState} from './creditStore';

/** The loads that a later answer to the same question overtakes. */
export type Subject = 'account' | 'ledger' | 'packages' | 'memberships' | 'code' | 'notices';

/** How each subject of the store reads and changes the whole, and what it asks the backend through. */
export interface CreditAccess {
  get(): CreditState;
  set(changes: Partial<CreditState>): void;
  session(): AuthData | null;
  questions: Questions;
  /**
   * Asks on behalf of the signed-in user, and notes a failure. Gives nothing after one, when nobody is signed in,
   * when the user has changed meanwhile and when the answer to a later question is already shown.
   */
  ask<Data>(
    subject: Subject,
    question: (session: AuthData) => Promise<ClientResult<Data>>,
  ): Promise<Data | undefined>;
}
