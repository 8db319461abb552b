import type {Questions} from '@/core/questions';
import type {AuthData} from '@/core/session/types';
import type {MomentDetails} from '@/state/freshness/freshness';
import type {Fact} from '@/state/freshness/readAgain';
import type {NavigationContext, Setter} from './NavigationContext';

/** What the store needs of the app around it, as it stands at the moment of asking. */
export interface Surroundings {
  session: AuthData | null;
  clearSession(): Promise<void>;
  isMobileLayout: boolean;
  /** Moves by web path; only warns where there is no path router. */
  openPath(path: string): void;
}

/** How each subject of the store reads and changes the whole. */
export interface StoreAccess {
  get(): NavigationContext;
  set(changes: Partial<NavigationContext>): void;
  around(): Surroundings;
  /** For whatever is asked in the name of this session. */
  questions: Questions;
  /** Hands over how a fact is read again. Nothing is read while nobody is signed in. */
  keepFresh(fact: Fact, read: (details: MomentDetails) => unknown): void;
}

/** Who asks for a list, and for which part of it. */
export const questionOf = ({around}: StoreAccess, filter = '') => {
  const {session} = around();
  return session ? {userId: session.userId, filter} : undefined;
};

/** The setter of one member: replaces the value, or works it out from the old one. */
export function setterOf<Key extends keyof NavigationContext>(
  {get, set}: StoreAccess,
  key: Key,
): Setter<NavigationContext[Key]> {
  type Value = NavigationContext[Key];
  return next => {
    const value = typeof next === 'function' ? (next as (old: Value) => Value)(get()[key]) : next;
    set({[key]: value} as Pick<NavigationContext, Key>);
  };
}
