import {act, render} from '@testing-library/react-native';
import {openTestPage} from '@/testing/testPage';
import {SimpleNavigationContext, useSimpleNavigation} from '../simpleNavigation';
import {createNavigationStore} from './navigationStore';
import {getNormalizedWebPathFromWindow} from './pagePath';
import {createSimpleDesktopAdapter} from './SimpleDesktopAdapter';
import {createSimpleMobileAdapter} from '@/around/SimpleMobileAdapter';
import {SimpleRouter} from './SimpleRouter';
import {createSimpleWebAdapter} from './SimpleWebAdapter';
import type {SimpleNavigateOptions, SimpleNavigationAdapter} from './types';

const routes = ['Login', 'Chat', 'File', 'Email'].map(name => ({
  name,
  path: `/${name.toLowerCase()}`,
  component: () => null,
  requiresAuth: name !== 'Login',
  title: name,
}));

function routerWith(adapter?: SimpleNavigationAdapter) {
  const router = new SimpleRouter({routes});
  if (adapter) router.setAdapter(adapter);
  return router;
}

let page: ReturnType<typeof openTestPage> | undefined;
beforeEach(() => {
  jest.useFakeTimers();
  for (const level of ['log', 'warn'] as const) jest.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => page?.close());

describe('the router', () => {
  type Move = 'back' | string | [string, SimpleNavigateOptions];

  it.each<[string, Move[], string[], number]>([
    ['cuts the query and knows names', ['/chat?sId=7', 'File'], ['/chat', '/file'], 1],
    ['takes no near miss', ['/chat/', 'chat', '/Chat'], [], -1],
    ['drops what lay ahead', ['/chat', '/file', '/login', 'back', 'back', '/email'], ['/chat', '/email'], 1],
    ['replaces in an empty history', [['/chat', {replace: true}], 'back'], ['/chat'], 0],
    [
      'replaces in the middle',
      ['/chat', '/file', 'back', ['/email', {replace: true}]],
      ['/email', '/file'],
      0,
    ],
    [
      'resets before it replaces',
      ['/chat', '/file', ['/email', {replace: true, reset: true}]],
      ['/email'],
      0,
    ],
  ])('%s', (_rule, moves, history, index) => {
    const router = routerWith();
    for (const move of moves) {
      if (move === 'back') router.goBack();
      else if (typeof move === 'string') router.navigate(move);
      else router.navigate(...move);
    }
    expect(router.getState()).toMatchObject({history, index});
  });

  it('stays inside its own history when the adapter knows more', () => {
    const router = routerWith(createSimpleMobileAdapter());
    router.navigate('/chat');
    router.goBack();
    expect(router.getCurrentRoute()).toBe('/login');
    router.navigate('/file', {replace: true});
    expect(router.getState()).toMatchObject({history: ['/file'], index: 0});
    expect(router.canGoBack()).toBe(false);
  });

  it('lets a listener move on and remove another', () => {
    const router = routerWith();
    const heard: string[] = [];
    router.addListener(() => {
      removeLast();
      if (router.isCurrentRoute('Chat')) router.navigate('/login');
      else heard.push(router.getCurrentRoute());
    });
    const removeLast = router.addListener(() => heard.push('removed'));
    router.navigate('/chat');
    expect(heard).toEqual(['/login']);
  });

  it('draws again only those who read the path', () => {
    const router = routerWith();
    const draws = {movers: 0, readers: 0};
    function User({reads}: {reads: boolean}) {
      useSimpleNavigation(navigation => (reads ? navigation.currentRoutePath : navigation.navigate));
      draws[reads ? 'readers' : 'movers']++;
      return null;
    }
    render(
      <SimpleNavigationContext.Provider value={createNavigationStore(router)}>
        {Array.from({length: 1001}, (_, at) => (
          <User key={at} reads={at === 0} />
        ))}
      </SimpleNavigationContext.Provider>,
    );
    act(() => router.navigate('/chat'));
    expect(draws).toEqual({movers: 1000, readers: 2});
  });
});

describe('the address', () => {
  const adapters = {web: createSimpleWebAdapter, desktop: createSimpleDesktopAdapter};

  it.each([
    ['web', '/chat?a=1&modal=credit', '/file?b=2', '/file?a=1&modal=credit&b=2'],
    ['web', '/chat?modal=credit', '/chat?modal=invite', '/chat?modal=invite'],
    ['web', '/login#auth_data=%7B%7D&redirect=/chat', 'Chat', '/chat'],
    ['web', '/#/chat?sId=9', '/file', '/#/file?sId=9'],
    ['web', '/?modal=credit#/chat', '/file', '/?modal=credit#/file?modal=credit'],
    ['web', 'file:///C:/app/index.html', '/chat', '/C:/app/index.html#/chat'],
    ['desktop', '/chat?modal=credit', '/file?x=1', '/file?x=1'],
    ['desktop', '/#/chat?sId=9', '/file', '/#/file'],
  ] as const)('%s, from %s to %s', (kind, from, target, address) => {
    page = openTestPage(from);
    routerWith(adapters[kind]()).navigate(target);
    expect(page.address()).toBe(address);
  });

  it.each([
    ['/login#access_token=a/b?c', '/login'],
    ['/#/C:/chat?x=1', '/chat'],
    ['/#chat?x=1', '/chat'],
    ['/file#', '/file'],
  ])('%s is the route %s', (address, path) => {
    page = openTestPage(address);
    expect(getNormalizedWebPathFromWindow()).toBe(path);
  });

  it("tells of a move once, and of the browser's step back when it has happened", () => {
    page = openTestPage('/login');
    const router = routerWith(createSimpleWebAdapter());
    const heard: string[] = [];
    router.addListener(() => heard.push(router.getCurrentRoute()));
    router.navigate('/chat');
    window.history.back();
    jest.runAllTimers();
    expect(heard).toEqual(['/chat', '/login']);
  });

  it.each([
    ['until the browser has stepped back', 1],
    ['no longer than it takes to see that there is no step', 2],
  ])('holds a move %s', (_rule, steps) => {
    page = openTestPage('/login');
    const router = routerWith(createSimpleWebAdapter());
    const navigation = createNavigationStore(router);
    router.navigate('/file');
    for (let step = 0; step < steps; step++) router.goBack();
    router.navigate('/chat');
    jest.runAllTimers();
    expect([page.address(), navigation.getState().currentRoutePath, window.history.length]).toEqual([
      '/chat',
      '/chat',
      2,
    ]);
  });
});
