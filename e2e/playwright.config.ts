import {defineConfig} from '@playwright/test';
import {delaysFromEnvironment, slownessOf} from '../backend/inbox/delays.ts';
import type {InboxUse} from './inbox/standIn.ts';

/** Walks of the inbox also pass on a slow page: `INBOX_DELAYS="open=12000" npx playwright test …`. */
const slowness = slownessOf(delaysFromEnvironment());

/** The habits of the inbox page. The same everywhere, so that no draw decides: `INBOX_SEED=8` gives it others. */
const inboxSeed = Number((process.env.INBOX_SEED ??= '7'));

export default defineConfig<InboxUse>({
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
  projects: [
    {name: 'walks'},
    {
      name: `inbox-${inboxSeed}`,
      // On the inbox's other stand-in, whose parts come late and in pieces, with the habits of this seed.
      use: {inboxPage: 'piecemeal', inboxSeed},
      timeout: 180_000,
      expect: {timeout: 30_000},
      testMatch: [
        'inbox/{bridge,pageRuntime,slowPage}.walk.ts',
        'onPhone/inquiries.walk.ts',
        'onDesktop/{inquiryPage,linkedInquirer}.walk.ts',
      ],
    },
  ],
});
