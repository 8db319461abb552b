import type {DesktopShellAPI, ShellCalls, ShellWindow} from '../../../src/device/desktopShell.ts';
import {SESSION_COOKIE} from '../../inbox/places.ts';
import type {StandShellControls, StandShellOptions} from '../types.ts';
import {loadModule} from './modules.ts';
import {openOAuthWindow} from './oauthWindow.ts';
import {playUpdate} from './update.ts';
import {upgradeWebViews} from './webView.ts';

type Answers = {[Channel in keyof ShellCalls]: (...values: Parameters<ShellCalls[Channel]>) => unknown};
type Listener = (event: unknown, payload: never) => void;

const isSignedInToInbox = () =>
  document.cookie.split('; ').some(cookie => cookie.startsWith(`${SESSION_COOKIE}=`));

export function start({isScripted}: StandShellOptions): void {
  // The app's window alone: a walk's scripts run in every frame.
  if (window !== top) return;

  const listeners = new Map<string, Listener[]>();
  const emit: StandShellControls['emit'] = (channel, payload) =>
    listeners.get(channel)?.forEach(listener => listener({}, payload as never));

  // The browser keeps the frame's one cookie by itself.
  const answers: Answers = {
    'create-oauth-window': openOAuthWindow,
    'restore-session-cookies': () => ({success: true, convertedCount: Number(isSignedInToInbox())}),
    'setup-cookie-persistence': () => ({success: true}),
    'clear-webview-storage': () => void (document.cookie = `${SESSION_COOKIE}=; max-age=0; path=/`),
    'app-update-check-and-install'() {
      if (!isScripted) void playUpdate(emit);
      return {ok: true};
    },
  };

  const calls: StandShellControls['calls'] = [];
  const desktopShellAPI: DesktopShellAPI = {
    async invoke(channel, ...values) {
      calls.push(channel);
      return answers[channel](...values) as never;
    },
    on: (channel, listener) => void listeners.set(channel, [...(listeners.get(channel) ?? []), listener]),
    removeAllListeners: channel => void listeners.delete(channel),
  };

  const shell: ShellWindow = {
    desktopShellAPI,
    process: {type: 'renderer', versions: {}, argv: ['--webview-preload=/stand-in/preload.js']},
    require: loadModule,
  };
  Object.assign(window, shell);
  if (isScripted)
    window.standShell = {calls, emit, answer: (channel, reply) => Object.assign(answers, {[channel]: reply})};
  upgradeWebViews();
}
