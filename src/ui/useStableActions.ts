import {useLayoutEffect, useMemo, useRef} from 'react';

type Actions = Readonly<Record<string, ((...args: never[]) => unknown) | undefined>>;

/**
 * The same functions from draw to draw, each doing what the latest one given under its name does.
 * Rows that take them are drawn again only for news of their own.
 */
export function useStableActions<A extends Actions>(actions: A): A {
  const latest = useRef(actions);
  useLayoutEffect(() => {
    latest.current = actions;
  });
  const given = Object.keys(actions)
    .filter(name => actions[name])
    .join();
  return useMemo(() => {
    const names = given ? given.split(',') : [];
    const forward =
      (name: string) =>
      (...args: never[]) =>
        latest.current[name]?.(...args);
    return Object.fromEntries(names.map(name => [name, forward(name)])) as A;
  }, [given]);
}
