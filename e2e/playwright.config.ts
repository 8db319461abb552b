import {defineConfig} from '@playwright/test';
import {delaysFromEnvironment, slownessOf} from '../backend/inbox/delays.ts';
import type {InboxUse} from './inbox/standIn.ts';

/** Walks of the inbox also pass on a slow page: `INBOX_DELAYS="open=12000" npx playwright test …`. */
const slowness = slownessOf(delaysFromEnvironment());

/**
 * `INBOX_SEED=7` gives a run the page of another. The name of the project tells it. Where a change is judged, no draw
 * decides.
 */
const inboxSeed = Number(
  (process.env.INBOX_SEED ??= process.env.CI ? '7' : String(Math.floor(Math.random() * 1000))),
);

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
