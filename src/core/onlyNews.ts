/** For a store's `set`: values that are as they were change nothing, and nobody is told of them. */
export const onlyNews =
  <State extends object>(changes: Partial<State>) =>
  (state: State): State | Partial<State> =>
    Object.entries(changes).some(([key, value]) => !Object.is(value, state[key as keyof State]))
      ? changes
      : state;
