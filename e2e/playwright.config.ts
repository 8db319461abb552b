import {defineConfig} from '@playwright/test';
import {delaysFromEnvironment, slownessOf} from '../backend/inbox/delays.ts';

/** Walks of the inbox also pass on a slow page: `INBOX_DELAYS="open=12000" npx playwright test …`. */
const slowness = slownessOf(delaysFromEnvironment());

export default defineConfig({
  testDir: '.',
  testMatch: '*.walk.ts',
  globalSetup: './buildOnce.ts',
  outputDir: '../test-results',
  fullyParallel: true,
  workers: process.env.CI ? 4 : '50%',
  // On a busy machine a browser now and then takes longer than a walk waits.
  retries: 1,
  timeout: 60_000 + 12 * slowness,
  expect: {timeout: 10_000 + slowness},
  reporter: 'list',
});
