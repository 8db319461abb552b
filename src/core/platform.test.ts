import {Platform} from 'react-native';
import * as posed from '@/device/system.web';
import {
  detectPlatform,
  getWebViewConfig,
  isAndroid,
  isDesktop,
  isDesktopShell,
  isIOS,
  isMobile,
  isNativeApp,
  isPureDesktop,
  isPureWeb,
  isWebAndDesktop,
} from './platform';

const {navigator} = globalThis;

function runOn(os: string, {product = 'Gecko', userAgent = 'Mozilla/5.0 (X11; Linux)', shell = false} = {}) {
  jest.replaceProperty(Platform, 'OS', os as 'web');
  Object.defineProperty(globalThis, 'navigator', {configurable: true, value: {product, userAgent}});
  Object.assign(globalThis, {window: shell ? {desktopShellAPI: {}} : {}});
}

afterEach(() => {
  jest.restoreAllMocks();
  Object.defineProperty(globalThis, 'navigator', {configurable: true, value: navigator});
  Object.assign(globalThis, {window: globalThis});
});

const TESTS = {
  isNativeApp,
  isMobile,
  isAndroid,
  isIOS,
  isWebAndDesktop,
  isDesktop,
  isPureWeb,
  isDesktopShell,
  isPureDesktop,
};

it.each([
  [
    'an Android phone',
    ['android', {product: 'ReactNative'}],
    'app',
    ['isNativeApp', 'isMobile', 'isAndroid'],
  ],
  ['an iPhone', ['ios', {product: 'ReactNative'}], 'app', ['isNativeApp', 'isMobile', 'isIOS']],
  ['a browser at a desk', ['web'], 'desktop', ['isWebAndDesktop', 'isDesktop', 'isPureWeb']],
  [
    "a phone's browser",
    ['web', {userAgent: 'OPERA MINI'}],
    'app',
    ['isWebAndDesktop', 'isDesktop', 'isPureWeb'],
  ],
  [
    'the desktop shell',
    ['web', {shell: true}],
    'desktop',
    ['isWebAndDesktop', 'isDesktop', 'isDesktopShell', 'isPureDesktop'],
  ],
] as const)('answers on %s', (_device, [os, runtime], host, expected) => {
  runOn(os, runtime);
  expect(detectPlatform()).toBe(host);
  const answers = Object.entries(TESTS).filter(([, test]) => test());
  expect(answers.map(([name]) => name)).toEqual(expected);
});

it('takes an ordinary browser build for a browser', () => {
  expect(posed.getSystemName()).toBe('web');
  expect(posed.isNativeRuntime()).toBe(false);
});

it('takes the phone build in a browser for an Android phone, but not where technical choices are made', () => {
  process.env.EXPO_PUBLIC_APP_FORM = 'phone';
  jest.isolateModules(() => {
    const system: typeof posed = require('@/device/system.web');
    expect(system.getSystemName()).toBe('android');
    expect(system.isNativeRuntime()).toBe(true);
    expect(system.getRuntimeSystemName()).toBe('web');
  });
  delete process.env.EXPO_PUBLIC_APP_FORM;
});

it('knows the web view settings of two hosts only', () => {
  expect(getWebViewConfig('app')).toMatchObject({domStorageEnabled: true, originWhitelist: ['*']});
  expect(getWebViewConfig('desktop').partition).toBe('persist:onetalk-background');
  expect(getWebViewConfig('toString')).toBeUndefined();
});
