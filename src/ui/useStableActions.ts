import {useLayoutEffect, useRef, useState} from 'react';

type Actions = Readonly<Record<string, (...args: never[]) => unknown>>;

/**
 * The same functions from draw to draw, each doing what the latest one given under its name does.
 * Rows that take them are drawn again only for news of their own.
 */
export function useStableActions<A extends Actions>(actions: A): A {
  const latest = useRef(actions);
  useLayoutEffect(() => {
    latest.current = actions;
  });
  const [stable] = useState(() => {
    const forward =
      (name: string) =>
      (...args: never[]) =>
        latest.current[name]?.(...args);
    return Object.fromEntries(Object.keys(actions).map(name => [name, forward(name)])) as A;
  });
  return stable;
}
