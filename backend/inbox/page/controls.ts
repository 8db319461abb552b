import {text} from '../contents.ts';
import type {StandState} from '../types.ts';
import {signIn, signOut} from './session.ts';
import {changed, receive, restoreState, state, takeState} from './state.ts';

/** Brings back the state of this tab, or begins with `first`, and offers `window.stand`. */
export function installControls(first: StandState): void {
  restoreState(first);
  window.stand = {
    load(given) {
      takeState({options: state.options, log: state.log, ...given});
      changed();
    },
    set(options) {
      Object.assign(state.options, options);
      changed();
    },
    receive: (cid, words, side) => receive(cid, text(words).html, side),
    signIn,
    signOut,
    get log() {
      return state.log;
    },
  };
}
