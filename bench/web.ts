import {filterChats} from '@/chat/list/useShownChats';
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

function searchKeyIn(count: number): TimedCase {
  const chats = Array.from({length: count}, (_, id) => ({
    id,
    name: `Ventile ${id} GmbH 背调`,
    latest_message: '这家公司主要经营球阀和闸阀，客户覆盖德国及周边市场。',
  }));
  return {run: () => filterChats(chats, 'kugel')};
}

/** The path router and the sidebar's search. What the sidebar draws is counted by its walk. */
export async function measure(): Promise<Figure[]> {
  return [
    {
      what: '100 moves by path: the first, after 10,000',
      unit: 'ms',
      ...(await timeBoth(hundredMovesAfter(0), hundredMovesAfter(10_000))),
      ratioAtMost: 1.2,
    },
    {
      what: "a key in the sidebar's search: 500, 5,000 chats",
      unit: 'ms',
      ...(await timeBoth(searchKeyIn(500), searchKeyIn(5000))),
      ratioAtMost: 11,
    },
  ];
}
