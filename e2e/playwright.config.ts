import {defineConfig} from '@playwright/test';

export default defineConfig({
  testDir: '.',
  testMatch: '*.walk.ts',
  globalSetup: './buildOnce.ts',
  outputDir: '../test-results',
  fullyParallel: true,
  workers: process.env.CI ? 4 : '50%',
  // On a busy machine a browser now and then takes longer than a walk waits.
  retries: 1,
  timeout: 60_000,
  expect: {timeout: 10_000},
  reporter: 'list',
});
