import {SimpleRouter} from '@/navigation/router/SimpleRouter';
import type {Figure} from './figures.ts';
import {timeBoth, type TimedCase} from './timing.ts';

const routes = ['/chat', '/file'].map(path => ({
  name: path.slice(1),
  path,
  component: () => null,
  requiresAuth: true,
  title: path,
}));

function hundredMovesAfter(earlier: number): TimedCase {
  const router = new SimpleRouter({routes});
  const move = (count: number) => {
    for (let at = 0; at < count; at++) router.navigate(at % 2 ? '/file' : '/chat');
  };
  move(earlier);
  let ahead = 0;
  return {
    // So that every run begins at the same length.
    prepare() {
      for (; ahead > 0; ahead--) router.goBack();
    },
    run: () => move((ahead = 100)),
  };
}

/** The path router. What the sidebar draws is counted by its walk. */
export async function measure(): Promise<Figure[]> {
  return [
    {
      what: '100 moves by path: the first, after 10,000',
      unit: 'ms',
      ...(await timeBoth(hundredMovesAfter(0), hundredMovesAfter(10_000))),
      ratioAtMost: 1.2,
    },
  ];
}
