/** What the app writes into an entry of the page's history, beside the parameters of the move that made it. */
interface EntryMark {
  entry: string;
  /** The entry that the browser's Back leads to, where it is one of the app's. */
  behind?: string;
  /** A second entry of the same page, so that the back button closes a dialog there and does not leave the page. */
  isSpare?: boolean;
}

const markOf = (state: unknown) => state as Partial<EntryMark> | null | undefined;

let made = 0;
// Other loads of the page have made entries of this history too.
const newName = () => `${Date.now().toString(36)}-${(made += 1)}`;

/** The entry on which the page stands. One that came about without the app is named first. */
export function currentEntry(): EntryMark {
  const mark = markOf(window.history.state);
  if (mark?.entry) return {entry: mark.entry, behind: mark.behind, isSpare: mark.isSpare};
  const entry = newName();
  window.history.replaceState({...mark, entry}, '', window.location.href);
  return {entry};
}

/** The state for a move: one that stays in its entry keeps the entry's name. */
export function stateOfMove(params: object | undefined, staysInEntry: boolean): object {
  const here = currentEntry();
  return {...params, ...(staysInEntry ? here : {entry: newName(), behind: here.entry})};
}
