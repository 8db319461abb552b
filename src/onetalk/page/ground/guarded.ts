import {logOf, reasonOf} from './log';

/** Runs one step. Its failure is logged and gives nothing, and the script goes on. */
export function guarded<Value>(operation: string, step: () => Value, words = 'error:'): Value | undefined {
  try {
    return step();
  } catch (failure) {
    logOf(operation).error(words, reasonOf(failure));
    return undefined;
  }
}
