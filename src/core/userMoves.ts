import {pause} from './pause';

/** A list that rests this long has ended its move. */
const REST_MS = 150;

/**
 * For a list that asks for more near its end, at most once for each move of the user. Call the result with every
 * scroll event; it tells whether a new move begins. Moves are told apart by their pauses, since a browser reports no
 * flings.
 */
export function watchUserMoves(): () => boolean {
  let lastAt = 0;
  return () => {
    const isNew = Date.now() - lastAt > REST_MS;
    lastAt = Date.now();
    return isNew;
  };
}

/** Whoever has done nothing for so long rests. */
const UNTOUCHED_MS = 1000;
let lastActAt = 0;

/** The user presses, types or scrolls, wherever that is. */
export const noteUserAct = () => void (lastActAt = Date.now());

/** For work that nobody waits for: it stands back while the user does something. */
export async function untilUserRests(): Promise<void> {
  for (let left; (left = lastActAt + UNTOUCHED_MS - Date.now()) > 0;) await pause(left);
}
