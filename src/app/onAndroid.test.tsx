/**
 * The whole app with the phone's half of every pair, against the local backend.
 *
 * @jest-environment ./backend/nodeEnvironment.ts
 */
import {spawn, type ChildProcess} from 'node:child_process';
import {once} from 'node:events';
import {format} from 'node:util';
import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {DeviceEventEmitter, Image, Modal} from 'react-native';
import {nativeFaultsOf} from '@/testing/nativeFaults';
import {VISITS, WAY_IN, type Name, type Step} from '@/testing/phoneScreens';

jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);

// There is no screen to take a picture of.
jest.mock('react-native-view-shot', () => ({captureRef: async () => 'file:///cache/share.png'}));

const START_BACKEND = `
  const {startBackend} = await import('./backend/server.ts');
  process.send((await startBackend({pace: 0})).url);
  process.on('disconnect', () => process.exit());`;

const PATIENCE = {timeout: 20_000};
const complaints: string[] = [];
let backend: ChildProcess;

beforeAll(async () => {
  // A process of its own, because it may use what is taken away here.
  backend = spawn(process.execPath, ['--input-type=module', '--eval', START_BACKEND], {
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  });
  const [url] = await once(backend, 'message');
  Object.assign(process.env, {
    EXPO_PUBLIC_APP_ENV: 'local',
    EXPO_PUBLIC_SSE_BASE_URL: `${url}/web`,
    EXPO_PUBLIC_SUPABASE_URL: url,
    EXPO_PUBLIC_EMAIL_ENABLED: 'true',
  });

  // Hermes has neither.
  Reflect.deleteProperty(Array.prototype, 'toSorted');
  Reflect.deleteProperty(Intl, 'Segmenter');

  // The preset's double of the image loader takes callbacks, which the toolkit no longer passes.
  jest.spyOn(Image, 'getSize').mockImplementation(async (_uri, tell) => tell?.(1080, 2400));

  for (const level of ['log', 'info', 'debug'] as const) jest.spyOn(console, level).mockReturnValue();
  for (const level of ['warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation((...parts) => {
      const line = format(...parts);
      // Answers of a real server come when they come.
      if (!/\bact\(/.test(line)) complaints.push(line);
    });
  }
});

afterAll(() => backend.kill());

function find(name: Name) {
  const [element] = [
    ...screen.queryAllByLabelText(name),
    ...screen.queryAllByPlaceholderText(name),
    ...screen.queryAllByText(name),
  ];
  if (!element) throw new Error(`${name} is not on the screen. ${complaints.join('\n')}`);
  return element;
}

/** Waits for something to show, and looks over the screen that shows it. */
async function shown(name: Name) {
  const element = await waitFor(() => find(name), PATIENCE);
  expect({name, faults: [...nativeFaultsOf(screen.toJSON()), ...complaints]}).toEqual({name, faults: []});
  return element;
}

const topDialog = () => screen.UNSAFE_queryAllByType(Modal).findLast(({props}) => props.visible);

/** Android gives the key to the dialog on top, and to the app only without one. */
function pressBackKey() {
  const dialog = topDialog();
  return act(async () => {
    if (dialog) dialog.props.onRequestClose?.();
    else DeviceEventEmitter.emit('hardwareBackPress');
  });
}

/** By the navigator's handle of the screen that shows `here`. */
function openRoute(name: string, here: Name) {
  let around = find(here);
  while (!around.props.navigation) around = around.parent!;
  return act(async () => around.props.navigation.navigate(name, undefined, {pop: true}));
}

/** As the inbox page does where nobody is signed in. */
function sayNobodyIsSignedIn() {
  const {setOneTalkLoggedIn}: typeof import('@/onetalk/loginState') = require('@/onetalk/loginState');
  setOneTalkLoggedIn(false);
}

/** No web view runs here, so a page of our own answers in its place. It reads the settings when it is loaded. */
function signInToInbox() {
  const {sessionRow, TestInbox}: typeof import('@/testing/testInbox') = require('@/testing/testInbox');
  const {registerOneTalkAPI}: typeof import('@/onetalk/registry') = require('@/onetalk/registry');
  const {jpushService}: typeof import('@/onetalk/jpushService') = require('@/onetalk/jpushService');
  // The build has no key for the service that would raise the notice.
  jest.spyOn(jpushService, 'addLocalNotification').mockReturnValue();
  const page = new TestInbox();
  const tagList = [{text: '重点', backgroundColor: '#ff6600'}];
  page.rows = [sessionRow('Bob', {unreadCount: 1, countryStyle: 'icbu-icon-flag-de', tagList})];
  registerOneTalkAPI(() => page.host);
  page.post({type: 'LOGIN_STATUS', isLoggedIn: true, aliId: 's1', name: 'li Wei'});
  page.showList();
}

async function take(step: Step, before?: Step) {
  if ('press' in step) fireEvent.press(await shown(step.press));
  else if ('type' in step) fireEvent.changeText(await shown(step.into), step.type);
  else if ('open' in step) await openRoute(step.open, before!.shows);
  else if ('back' in step) await pressBackKey();
  else await act(async () => signInToInbox());
  await shown(step.shows);
}

async function takeAll(steps: Step[]) {
  for (const [at, step] of steps.entries()) await take(step, steps[at - 1]);
}

async function openTab(name: string) {
  await waitFor(async () => {
    if (!topDialog() && screen.queryByRole('tab', {name})) return;
    await pressBackKey();
    throw new Error(`The back key does not lead to the tab ${name}.`);
  }, PATIENCE);
  fireEvent.press(screen.getByRole('tab', {name}));
}

it('signs in, gets an answer and opens every screen', async () => {
  const {RootApp}: typeof import('./App') = require('./App');
  render(<RootApp />);
  await takeAll(WAY_IN);
  await act(async () => sayNobodyIsSignedIn());
  for (const [tab, ways] of Object.entries(VISITS)) {
    for (const steps of ways) {
      await openTab(tab);
      await takeAll(steps);
    }
  }
}, 300_000);
