import type {BackendControls} from '../backend/server.ts';
import {BOB} from '../e2e/inbox/ground.ts';
import {layInbox} from '../e2e/inbox/standIn.ts';
import {bubble, openInquirer, pullDown, scrollToOldest} from '../e2e/inbox/steps.ts';
import {openTab} from '../e2e/steps.ts';
import {isSameMessage} from '../src/inquiries/bubble/isSameMessage.ts';
import type {PendingInquiryMessage} from '../src/state/workspace/inquiries/types.ts';
import type {Figure} from './figures.ts';
import {openPhonePage} from './phonePage.ts';
import {timeBoth} from './timing.ts';

const PAGES = 100;
/** One page alone varies too much: each figure is the best of so many neighbours. */
const SAMPLES = 4;
/** One check takes less time than a reading of the clock. */
const CHECKS = 10_000;

/** Messages that the backend holds from before those of the inbox page. "Old 1" is the newest of them. */
function addHistory({state}: BackendControls): void {
  const user_id = state.demoUser.user_id;
  const {id} = state.inquirers.insert({
    user_id,
    ali_inquirer_id: BOB,
    owner_ali_id: 's1',
    inquirer_name: 'Bob',
  });
  for (let age = (PAGES + 1) * 10; age > 0; age--) {
    state.inquirerMessages.insert({
      inquirer_id: id,
      ali_message_id: `old-${age}`,
      content: `Old ${age}`,
      timestamp: String(Date.UTC(2025, 0) - age * 60_000),
    });
  }
}

async function measureOlderPages(): Promise<{small: number; large: number}> {
  const {page, work, close} = await openPhonePage({fill: addHistory});
  await layInbox(page, {options: {older: 0}});
  // The inbox page has stored its first state by now, and would go on with that.
  await page.goto('/metadata.json');
  await page.evaluate(() => sessionStorage.clear());
  await page.goto('/');
  await openTab(page, '阿里TM');
  await openInquirer(page, 'Bob');
  // The inbox page's messages stand alone until it has said that it has no older ones. Then the stored ones are back.
  await bubble(page, 'Bob 3').waitFor();
  await bubble(page, 'Old 7').waitFor({state: 'attached'});

  const times: number[] = [];
  for (let next = 2; next <= PAGES; next++) {
    await scrollToOldest(page);
    const before = await work();
    await pullDown(page);
    // Bob's own three messages stand on the first page.
    await bubble(page, `Old ${(next - 1) * 10 - 2}`).waitFor({state: 'attached'});
    times.push((await work()).all - before.all);
  }
  await close();
  return {small: Math.min(...times.slice(0, SAMPLES)), large: Math.min(...times.slice(-SAMPLES))};
}

/** What the bubbles of a conversation do to learn that none need be drawn again. Each holds a picture of this size. */
function compareWithPicture(bytes: number) {
  const picture = 'A'.repeat(bytes);
  const pairs = Array.from({length: CHECKS}, (_, id) => {
    const copy = {id, content: '', url_list: [picture]} as PendingInquiryMessage;
    return {before: copy, after: {...copy, url_list: [picture]}};
  });
  return {run: () => pairs.every(({before, after}) => isSameMessage(before, after))};
}

/** A conversation with a buyer as it grows long, and while a picture is on its way. */
export async function measure(): Promise<Figure[]> {
  const picture = await timeBoth(compareWithPicture(1), compareWithPicture(5_000_000));
  return [
    {
      what: '10,000 bubbles checked for change, without and with a 5 MB picture',
      unit: 'ms',
      ...picture,
      ratioAtMost: 1.1,
    },
    {
      what: 'Older messages of an inquiry, page 2 and 100',
      unit: 'ms',
      ...(await measureOlderPages()),
      ratioAtMost: 1.5,
    },
  ];
}
