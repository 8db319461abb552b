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
