import {settingsOf, type EnvironmentName} from './settings';

export type {EnvironmentName};

// Set by builds that can put a constant in; the process variables serve the others.
declare const __APP_ENV__: string | undefined;

const ENVIRONMENT_WORDS: Record<string, EnvironmentName> = {
  prod: 'prod',
  production: 'prod',
  dev: 'dev',
  development: 'dev',
  local: 'local',
  localhost: 'local',
};

const ENVIRONMENT_SETTINGS = new Set([
  'APP_ENV',
  'EXPO_PUBLIC_APP_ENV',
  'NEXT_PUBLIC_APP_ENV',
  'VITE_APP_ENV',
]);

function normalizeEnvironment(word = ''): EnvironmentName | undefined {
  return ENVIRONMENT_WORDS[word.trim().toLowerCase()];
}

function chooseEnvironment(): EnvironmentName {
  // Each name is written out: the bundler puts in the value only where it reads the whole expression.
  const candidates = [
    typeof __APP_ENV__ === 'string' ? __APP_ENV__ : undefined,
    process.env.EXPO_PUBLIC_APP_ENV,
    process.env.NEXT_PUBLIC_APP_ENV,
    process.env.VITE_APP_ENV,
    process.env.APP_ENV,
  ];
  return candidates.map(normalizeEnvironment).find(Boolean) ?? 'prod';
}

const environment = chooseEnvironment();
const settings = settingsOf(environment);

console.log(`🌍 Current Environment: ${environment.toUpperCase()}`);

/** Reads a setting by its full name or without "EXPO_PUBLIC_"; the default serves only a name without an entry. */
export function getEnvVar(name: string, defaultValue: string): string;
export function getEnvVar(name: string, defaultValue?: string): string | undefined;
export function getEnvVar(name: string, defaultValue?: string): string | undefined {
  if (ENVIRONMENT_SETTINGS.has(name.trim().toUpperCase())) return environment;
  return (
    settings.get(name) ??
    settings.get(`EXPO_PUBLIC_${name}`) ??
    settings.get(`NEXT_PUBLIC_${name}`) ??
    defaultValue
  );
}

export function getRequiredEnvVar(name: string): string {
  const value = getEnvVar(name);
  if (!value) throw new Error(`Required environment variable ${name} is not set`);
  return value;
}

/** For code around the app. */
export const getCurrentEnvironment = (): EnvironmentName => environment;
export const isProduction = (): boolean => environment === 'prod';
/** For code around the app. */
export const isDevelopment = (): boolean => environment === 'dev';
