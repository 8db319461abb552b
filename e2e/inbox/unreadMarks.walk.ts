import type {Page} from '@playwright/test';
import {test as desktopTest} from '../desktop.ts';
import {expect as expectAtOnce, test as phoneTest} from '../phone.ts';
import {button, openTab} from '../steps.ts';
import {talk} from './ground.ts';
import {layInbox} from './standIn.ts';
import {PATIENCE, bubble, inquirerRow} from './steps.ts';

const expect = expectAtOnce.configure(PATIENCE);

/** One message of each is unread. The page tells by itself only of the first twenty. */
const BUYERS = Array.from({length: 32}, (_, at) => ({
  cid: `c-${at + 1}`,
  id: `id-${at + 1}`,
  name: `Buyer ${at + 1}`,
  unread: 1,
  messages: talk(`Buyer ${at + 1}`, 3, Date.UTC(2026, 0, 5) - at * 3_600_000),
}));
const FAR_DOWN = BUYERS.slice(22, 31).map(({name}) => name);

const badge = (page: Page, name: string) => inquirerRow(page, name).getByTestId('unread-badge');

async function scrollTo(page: Page, name: string) {
  await expect(async () => {
    const list = page.getByTestId('inquirer-list').filter({visible: true});
    await list.evaluate(scroller => (scroller.scrollTop = scroller.scrollHeight));
    await expectAtOnce(inquirerRow(page, name)).toBeVisible({timeout: 500});
  }).toPass({intervals: [0]});
}

const beginning = {rows: 0, conversations: BUYERS};

phoneTest.use({seed: 'empty'});
desktopTest.use({seed: 'empty'});

phoneTest(
  'each buyer far down the list loses his mark once he was read on the phone',
  async ({page, openSignedIn}) => {
    await layInbox(page, beginning);
    await openSignedIn();
    await openTab(page, '阿里TM');
    await expect(badge(page, 'Buyer 1')).toHaveText('1');
    for (const name of FAR_DOWN) {
      await scrollTo(page, name);
      await expect(badge(page, name)).toHaveText('1');
      await inquirerRow(page, name).click();
      await expect(bubble(page, `${name} 3`)).toBeInViewport();
      await button(page, '返回').click();
      await expect(badge(page, name)).toHaveCount(0);
    }
  },
);

desktopTest(
  'each buyer far down the list loses his mark once he was read at a desk',
  async ({page, openSignedIn}) => {
    await layInbox(page, beginning);
    await openSignedIn('/ali-chat');
    await expect(badge(page, 'Buyer 1')).toHaveText('1');
    for (const name of FAR_DOWN) {
      await scrollTo(page, name);
      await inquirerRow(page, name).click();
      await expect(bubble(page, `${name} 3`)).toBeInViewport();
      await expect(badge(page, name)).toHaveCount(0);
    }
  },
);
