import {expect, test, type Frame, type Page} from '@playwright/test';
import {delaysFromEnvironment} from '../../backend/inbox/delays.ts';
import {drawHabits} from '../../backend/inbox/habits.ts';
import {INBOX_PATH, SESSION_COOKIE, SIGN_IN_PATH, STATE_KEY} from '../../backend/inbox/places.ts';
import type {Delay, Sent, StandOptions, StandState} from '../../backend/inbox/types.ts';
import {GROUND} from './ground.ts';

export interface StandIn {
  /** The frame that shows the inbox or its login site, once there is one. */
  frame(): Promise<Frame>;
  /** What the page has sent to buyers, oldest first. */
  log(): Promise<Sent[]>;
  receive(cid: string, text: string, side?: 'left' | 'right'): Promise<void>;
  set(options: Partial<StandOptions>): Promise<void>;
  /** Other conversations in place of the present ones. Options and log stay. */
  load(state: StandState): Promise<void>;
}

interface Start extends Partial<StandState> {
  /** Default true. */
  isSignedIn?: boolean;
  /** Default "localhost". */
  host?: string;
}

/** What a project of walks sets under `use`. */
export interface InboxUse {
  /** Default: the usual page. */
  inboxPage?: StandOptions['page'];
  /** Draws the habits of the piecemeal page. */
  inboxSeed?: number;
}

function pageInUse(): InboxUse {
  try {
    return test.info().project.use as InboxUse;
  } catch {
    // A measurement is no test, and has the usual page.
    return {};
  }
}

/** Call before the app opens: its inbox page then holds the ground, with whatever `start` changes in it. */
export async function layInbox(page: Page, start: Start = {}): Promise<StandIn> {
  const {isSignedIn = true, host = 'localhost', ...changes} = start;
  // The scripts alone are walked by a clock of their own, on a page whose ways each walk names.
  const isInApp = host === 'localhost';
  const {inboxPage, inboxSeed} = pageInUse();
  const options = {
    page: inboxPage,
    // A walk waits for what it has sent, and finds it in the log at once.
    ...(isInApp &&
      inboxSeed !== undefined && {...drawHabits(inboxSeed), post: [100, 2000] as Delay, postsLate: false}),
    ...(isInApp && delaysFromEnvironment()),
    ...changes.options,
  };
  if (isSignedIn)
    await page.context().addCookies([{name: SESSION_COOKIE, value: '1', domain: host, path: '/'}]);
  await page.addInitScript(
    ({key, paths, first}) => {
      if (paths.includes(location.pathname) && !sessionStorage.getItem(key))
        sessionStorage.setItem(key, first);
    },
    {
      key: STATE_KEY,
      paths: [INBOX_PATH, SIGN_IN_PATH],
      first: JSON.stringify({...GROUND, ...changes, options}),
    },
  );

  async function frame() {
    const find = () =>
      page.frame({url: ({pathname}) => pathname === INBOX_PATH || pathname === SIGN_IN_PATH});
    await expect
      .poll(() =>
        find()
          ?.evaluate(() => 'stand' in window)
          .catch(() => false),
      )
      .toBe(true);
    return find()!;
  }

  const stored = () => page.evaluate(key => sessionStorage.getItem(key) ?? '{}', STATE_KEY);

  /** A reload can take the document away in the middle. What it was told by then is stored. */
  async function tell<Given>(act: (given: Given) => void, given: Given, isTold = async () => false) {
    for (;;) {
      try {
        return await (await frame()).evaluate(act as (given: unknown) => void, given);
      } catch (failure) {
        if (!/context was destroyed|detached/.test(String(failure))) throw failure;
        if (await isTold()) return;
      }
    }
  }

  return {
    frame,
    log: async () => JSON.parse(await stored()).log ?? [],
    receive: (cid, text, side) =>
      tell(
        news => window.stand.receive(news.cid, news.text, news.side),
        {cid, text, side},
        async () => (await stored()).includes(text),
      ),
    set: options => tell(given => window.stand.set(given), options),
    load: other => tell(given => window.stand.load(given), other),
  };
}
