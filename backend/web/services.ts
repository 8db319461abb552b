import type {Answers} from '../answer/answers.ts';
import type {State} from '../data/state.ts';
import type {Guards} from './http.ts';

/** What the routes work with. */
export interface Services {
  state: State;
  answers: Answers;
  guards: Guards;
}
