import {version} from '../../package.json';
import {settingsOf} from './settings';

type Env = typeof import('./env');

const SOURCES = ['EXPO_PUBLIC_APP_ENV', 'NEXT_PUBLIC_APP_ENV', 'VITE_APP_ENV', 'APP_ENV'];
const original = process.env;

function loadWith(variables: Record<string, string>): Env {
  process.env = {...original, ...variables};
  let env: Env | undefined;
  jest.isolateModules(() => {
    env = require('./env');
  });
  if (!env) throw new Error('not loaded');
  return env;
}

beforeEach(() => {
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  for (const name of SOURCES) delete process.env[name];
});

afterEach(() => {
  process.env = original;
});

it.each([
  ['nothing set', {}, 'prod'],
  ['an unknown word before a known one', {EXPO_PUBLIC_APP_ENV: 'staging', APP_ENV: ' Development '}, 'dev'],
  ['the first known word', {NEXT_PUBLIC_APP_ENV: 'localhost', APP_ENV: 'prod'}, 'local'],
])('chooses the environment with %s', (_rule, variables, expected) => {
  const env = loadWith(variables);
  expect(env.getCurrentEnvironment()).toBe(expected);
  expect(env.getEnvVar(' app_env ')).toBe(expected);
});

it('reads a setting by its full and its short name, exactly as spelled', () => {
  const {getEnvVar, getRequiredEnvVar} = loadWith({});
  expect(getEnvVar('EXPO_PUBLIC_MOBILE_APP_VERSION')).toBe(version);
  expect(getEnvVar('DOMAIN')).toBe(getEnvVar('EXPO_PUBLIC_DOMAIN'));
  expect(getEnvVar('domain', 'none')).toBe('none');
  expect(getEnvVar('API_BASE_URL', 'none')).toBe('none');
  // An empty text is a value.
  expect(getEnvVar('CRASH_REPORT_URL', 'none')).toBe('');
  expect(() => getRequiredEnvVar('CRASH_REPORT_URL')).toThrow(
    'Required environment variable CRASH_REPORT_URL is not set',
  );
});

it('holds the same settings in every environment', () => {
  const names = (['prod', 'dev', 'local'] as const).map(name => [...settingsOf(name).keys()].toSorted());
  expect(names[1]).toEqual(names[0]);
  expect(names[2]).toEqual(names[0]);
});

it.each(['prod', 'dev', 'local'] as const)(
  'names the version that is being built in each form of %s',
  name => {
    const settings = settingsOf(name);
    const versions = ['MOBILE', 'DESKTOP'].map(form => settings.get(`EXPO_PUBLIC_${form}_APP_VERSION`));
    expect(versions).toEqual([version, version]);
  },
);

it('lets a build put its own addresses in place', () => {
  const {getEnvVar} = loadWith({
    EXPO_PUBLIC_APP_ENV: 'local',
    EXPO_PUBLIC_SSE_BASE_URL: 'http://backend:1/web',
  });
  expect(getEnvVar('SSE_BASE_URL')).toBe('http://backend:1/web');
  expect(getEnvVar('SUPABASE_URL')).toBe('http://localhost:5002');
});
