import {getOneTalkLoginState, subscribeOneTalkLoginState} from '../loginState';
import {getOneTalkAPI} from '../registry';

const START_DELAY_MS = 3000;
const BASE_DELAY_MS = 5000;
const JITTER_MS = 5000;

/**
 * Has the page look for new unread messages every few seconds while the seller is signed in, until the returned
 * function is called. What it finds comes as an event.
 */
export function runUnreadMonitor(tag: string): () => void {
  let isRunning = false;
  let startTimer: ReturnType<typeof setTimeout> | undefined;
  let checkTimer: ReturnType<typeof setTimeout> | undefined;
  /** A check that was under way at a stop schedules nothing, even if the monitor runs again by then. */
  let stops = 0;

  function scheduleCheck() {
    clearTimeout(checkTimer);
    checkTimer = setTimeout(() => void check(), BASE_DELAY_MS + Math.floor(Math.random() * JITTER_MS));
  }

  async function check() {
    const stopsBefore = stops;
    const page = getOneTalkAPI();
    if (page) {
      console.debug(`${tag} Checking for unread messages...`);
      await page.checkUnreadMessages().catch((failure: unknown) => {
        if (stops === stopsBefore) console.error(`${tag} Failed to check unread messages:`, failure);
      });
    } else console.warn(`${tag} OneTalk API not available, rescheduling...`);
    if (stops === stopsBefore) scheduleCheck();
  }

  function start() {
    console.log(`${tag} Starting native unread monitor...`);
    isRunning = true;
    clearTimeout(startTimer);
    startTimer = setTimeout(scheduleCheck, START_DELAY_MS);
  }

  function stop() {
    if (!isRunning) return;
    console.log(`${tag} Stopping native unread monitor...`);
    isRunning = false;
    stops += 1;
    clearTimeout(startTimer);
    clearTimeout(checkTimer);
  }

  const unsubscribe = subscribeOneTalkLoginState(({isLoggedIn}) => {
    console.log(`${tag} OneTalk login state changed:`, isLoggedIn);
    if (isLoggedIn) start();
    else stop();
  });
  if (getOneTalkLoginState().isLoggedIn) {
    console.log(`${tag} OneTalk already logged in, starting native unread monitor...`);
    start();
  }
  return () => {
    unsubscribe();
    stop();
  };
}
