import {openTestPage} from '@/testing/testPage';
import {SimpleRouter} from '../router/SimpleRouter';
import {createSimpleWebAdapter} from '../router/SimpleWebAdapter';
import {createPlaces, forgetPlaces, type OpenThing, type Places} from './places';

const LIST: OpenThing = {key: 'list', isFirst: true};
const routes = ['chat', 'file'].map(name => ({
  name,
  path: `/${name}`,
  component: () => null,
  requiresAuth: true,
  title: name,
}));

let page: ReturnType<typeof openTestPage>;
let router: SimpleRouter;
let places: Places;
let stop: () => void;
/** What the page shows. */
let open: OpenThing;

function start(userId = 'anna') {
  places = createPlaces(router, userId);
  stop = places.listen();
}
function showPage(first: OpenThing, isPagesOwn = false) {
  open = first;
  return places.follow('chat', {isPagesOwn, current: () => open, show: thing => (open = thing)});
}
function change(thing: OpenThing, isByUser = true) {
  if (isByUser) window.dispatchEvent({type: 'click'} as Event);
  open = thing;
  places.noteOpened('chat', () => false);
}
function goBack() {
  window.history.back();
  jest.runAllTimers();
}

beforeEach(() => {
  jest.useFakeTimers();
  const stored = new Map<string, string>();
  Object.defineProperty(window, 'sessionStorage', {
    configurable: true,
    value: {
      getItem: (key: string) => stored.get(key) ?? null,
      setItem: (key: string, text: string) => stored.set(key, text),
      removeItem: (key: string) => stored.delete(key),
    },
  });
  page = openTestPage('/chat');
  router = new SimpleRouter({routes});
  router.setAdapter(createSimpleWebAdapter());
  start();
});
afterEach(() => {
  stop();
  page.close();
  Reflect.deleteProperty(window, 'sessionStorage');
});

it('makes a step of what the user opens, and of nothing that comes by itself', () => {
  showPage(LIST);
  change({key: '5'}, false);
  expect(window.history.length).toBe(1);
  change({key: '6'});
  change({key: '7'});
  expect(window.history.length).toBe(3);
  goBack();
  expect(open.key).toBe('6');
  goBack();
  expect(open.key).toBe('5');
  expect(places.canStepBack()).toBe(false);
});

it('goes back when the opened thing is closed', () => {
  showPage(LIST);
  change({key: '5'});
  change(LIST);
  jest.runAllTimers();
  expect([places.canStepBack(), open.key]).toEqual([false, 'list']);
});

it('opens on a way there what the store has, and what the page alone held', () => {
  const leave = showPage({key: '5'});
  router.navigate('/file');
  leave();
  router.navigate('/chat');
  showPage({key: ''})();
  expect(open.key).toBe('');
  router.navigate('/file');
  router.navigate('/chat');
  showPage({key: '6'})();
  expect(open.key).toBe('6');
  router.navigate('/file');
  router.navigate('/chat');
  showPage({key: ''}, true);
  expect(open.key).toBe('6');
});

it('leaves what was opened on a page as it is on the way back from there to another', () => {
  const leave = showPage({key: '5'});
  router.navigate('/file');
  leave();
  router.navigate('/chat');
  showPage({key: '6'});
  goBack();
  expect([router.getCurrentRoute(), open.key]).toEqual(['/file', '6']);
});

it('opens the same again after a reload, but for the same user only', () => {
  showPage({key: ''});
  change({key: '5'});
  places.write('rows', 60);
  jest.runAllTimers();
  stop();

  start();
  showPage({key: ''});
  expect([open.key, places.read('rows')]).toEqual(['5', 60]);
  stop();

  start('bert');
  showPage({key: ''});
  expect([open.key, places.read('rows')]).toEqual(['', undefined]);
  stop();
  forgetPlaces();
  start();
  showPage({key: ''});
  expect(open.key).toBe('');
});
