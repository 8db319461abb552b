import {expect, type Page} from '@playwright/test';
import {text} from '../../backend/inbox/contents.ts';
import {INBOX_PATH} from '../../backend/inbox/places.ts';
import type {StandOptions} from '../../backend/inbox/types.ts';
import {walk as test} from '../fixtures.ts';
import {ANNA, BOB, CARL, DORA, GROUND, HUGO, talk} from './ground.ts';
import {layInbox} from './standIn.ts';

/** The page alone, as its scripts meet it. */
async function open(page: Page, site: string, options: Partial<StandOptions> = {}) {
  const host = 'inbox.localhost';
  const inbox = await layInbox(page, {
    host,
    conversations: [
      ...GROUND.conversations,
      {cid: 'lea', id: 'id-Lea', name: 'Lea', messages: [{...talk('Lea', 1)[0]!, ...text('Hi', '你好')}]},
    ],
    options: {page: 'piecemeal', ...options},
  });
  await page.goto(`${site.replace('localhost', host)}${INBOX_PATH}#/`);
  const row = (cid: string) => page.locator(`#main-auto-sizer .contact-item-container[data-cid="${cid}"]`);
  const messages = page.locator('.message-container .message-item-wrapper');
  const scroller = page.locator('.message-container .common-load-more');
  const editor = page.locator('.send-textarea');
  async function send(words: string) {
    // Scripts set the value and click, and no input event tells the page.
    await editor.evaluate((area, value) => ((area as HTMLTextAreaElement).value = value), words);
    await page.locator('.send-tool-button').click();
  }
  return {...inbox, row, messages, scroller, editor, send};
}

const still = {opensFirst: false, rebuild: 0};

test('the list grows to its end, and reuses the few rows that it draws', async ({page, webSite}) => {
  const {row} = await open(page, webSite, still);
  const rows = page.locator('.contact-item-container');
  const space = page.locator('#main-auto-sizer > div + div > div');
  await expect(space).toHaveCSS('height', `${30 * 60}px`);
  await expect(rows).toHaveCount(20);

  const first = await row(ANNA).elementHandle();
  await expect(async () => {
    await space.evaluate(({parentElement: list}) => list!.scrollTo(0, list!.scrollHeight));
    await expect(row('c299')).toBeVisible({timeout: 100});
  }).toPass({intervals: [100]});
  await expect(space).toHaveCSS('height', `${299 * 60}px`);
  expect(await rows.count()).toBeLessThan(27);
  expect(await first!.evaluate(element => element.isConnected && element.getAttribute('data-cid'))).toMatch(
    /^c2\d\d$/,
  );
});

test('a conversation comes in pieces, and older messages leave the view where it was', async ({
  page,
  webSite,
}) => {
  // The first one opens by itself.
  const {row, messages, scroller} = await open(page, webSite, {piece: 500});
  await expect(messages).toHaveCount(6);
  await expect(messages).toHaveCount(20);
  await expect(messages.last()).toBeInViewport();
  await expect(page.locator('.base-information-form-item').first()).toHaveText('公司名称Acme GmbH');

  const top = messages.filter({hasText: /Anna 26$/});
  await scroller.evaluate(element => (element.scrollTop = 0));
  const {y} = (await top.boundingBox())!;
  for (const _press of [1, 2, 3]) await scroller.dispatchEvent('keydown', {key: 'ArrowUp', bubbles: true});
  await expect(messages).toHaveCount(28);
  await expect(messages).toHaveCount(40);
  expect(Math.abs((await top.boundingBox())!.y - y)).toBeLessThan(30);

  for (const [cid, last, company] of [
    [BOB, 'Bob 3', 'Bolt AG'],
    [CARL, 'Carl 2', 'Cask KG'],
    [ANNA, 'Anna 45', 'Acme GmbH'],
  ] as const) {
    await row(cid).click();
    await expect(row(cid)).toHaveClass(/selected/);
    await expect(messages.last()).toContainText(last);
    await expect(page.locator('.customer-info-card')).toContainText(company);
  }
  await expect(messages).toHaveCount(20);
});

test('news comes to the row and to the open conversation at different times', async ({page, webSite}) => {
  const options = {...still, lag: 1000, translation: 1000, always: {rowFirst: true}};
  const {row, messages, receive, set} = await open(page, webSite, options);
  await row('lea').click();
  await expect(messages).toHaveText(/Hi$/);
  await expect(messages).toHaveText(/Hi你好$/);

  await receive('lea', 'Send PI');
  await expect(row('lea')).toContainText('Send PI');
  await expect(messages).toHaveCount(1);
  await expect(messages).toHaveCount(2);

  await set({always: {rowFirst: false}});
  await receive('lea', 'Today');
  await expect(messages).toHaveCount(3);
  await expect(row('lea')).toContainText('Send PI');
  await expect(row('lea')).toContainText('Today');

  await receive(HUGO, 'Hello?');
  await expect(page.locator('.contact-item-container').first()).toHaveAttribute('data-unread-count', '101');
});

test('what is sent stands there once, and what is refused nowhere', async ({page, webSite}) => {
  const {row, messages, editor, send, log} = await open(page, webSite, {
    ...still,
    refuses: 'WeChat',
    refusesBytes: 10,
  });
  await row(BOB).click();
  await expect(messages).toHaveCount(3);
  await send('Price is 5');
  await expect(messages.last()).toContainText('Price is 5');
  await expect(editor).toHaveValue('');
  await send('My WeChat is 1');
  await expect(page.locator('.send-notice')).toBeVisible();
  await expect(editor).toHaveValue('');
  await expect(messages).toHaveCount(4);

  const paste = (bytes: number) =>
    editor.evaluate((area, size) => {
      const clipboardData = new DataTransfer();
      clipboardData.items.add(new File(['x'.repeat(size)], 'a.png', {type: 'image/png'}));
      area.dispatchEvent(new ClipboardEvent('paste', {clipboardData, bubbles: true}));
    }, bytes);
  const confirm = page.locator('.im-next-btn.im-next-btn-primary.im-next-dialog-btn');
  await paste(11);
  await confirm.click();
  await expect(page.locator('.send-notice', {hasText: '图片'})).toBeVisible();
  await paste(10);
  await confirm.click();
  const sent = messages.last().locator('img').last();
  await expect(sent).toHaveAttribute('src', /^blob:/);
  await expect(sent).toHaveAttribute('src', /^http:/);
  await expect(messages).toHaveCount(5);
  expect(await log()).toEqual([
    {cid: BOB, text: 'Price is 5'},
    {cid: BOB, name: 'a.png', type: 'image/png', bytes: 10},
  ]);
});

test("an earlier seller's messages come when their panel is scrolled", async ({page, webSite}) => {
  const {row} = await open(page, webSite, still);
  await row(DORA).click();
  const panel = page.locator('.icbu-im-im-history > .im-history-wrapper > .im-history-inner');
  for (const _time of ['first', 'again']) {
    await page
      .locator('[data-action-key="onemessage.sys.imtransfer.assignaction.oldseller.tobuyer"]')
      .click();
    await expect(panel.locator('.loading-wrapper')).toBeVisible();
    await expect(panel.locator('.message-item-wrapper')).toHaveCount(0);
    await panel.locator('.common-load-more').evaluate(element => (element.scrollTop = 50));
    await expect(panel.locator('.loading-wrapper')).toHaveCount(0);
    await expect(panel.locator('.message-item-wrapper')).toHaveCount(5);
  }
});

test('without its cookie the page leads to the login site, and from there back', async ({page, webSite}) => {
  const {row} = await open(page, webSite, still);
  await expect(row(ANNA)).toBeVisible();
  expect(await page.evaluate(() => (window as {aliId?: string}).aliId)).toBe('s1');
  await page.context().clearCookies();
  await page.locator('.sign-in-form-pc button').click();
  await expect(row(ANNA)).toBeVisible();
  await page.reload();
  await expect(row(ANNA)).toBeVisible();
});

test('an opened conversation can lack its newest messages at first, after a reload too', async ({
  page,
  webSite,
}) => {
  const {row, messages, send} = await open(page, webSite, {opens: 'asKept', sync: 2500, messagesAtOnce: 10});
  const comesLate = async (newest: string) => {
    await expect(messages.first()).toBeVisible();
    expect(await messages.last().textContent()).not.toContain(newest);
    await expect(messages.last()).toContainText(newest);
    await expect(messages).toHaveCount(10);
  };
  await comesLate('Anna 45');
  await send('Price is 5');
  await expect(row(ANNA)).toContainText('Price is 5');
  await page.reload();
  await expect(row(ANNA)).toContainText('Anna 45');
  await comesLate('Price is 5');
  await expect(row(ANNA)).toContainText('Price is 5');
});

test('signs, links and lines are drawn its own way, and an id can change', async ({page, webSite}) => {
  const {row, messages, send} = await open(page, webSite, {
    ...still,
    drawsEmoji: true,
    shortensLinks: true,
    setsBlanks: true,
    temporaryId: 1500,
    post: 0,
  });
  await row(BOB).click();
  await expect(messages).toHaveCount(3);
  await send('Thank you 😊👍🏽\nSee https://shop.example/products/ball?a=1&b=2');
  const sent = messages.last();
  await expect(sent.locator('.text > div')).toHaveText([
    'Thank\u00A0you\u00A0',
    'See https://shop.example/pro…',
  ]);
  expect(await sent.locator('img').evaluateAll(all => all.map(one => (one as HTMLImageElement).alt))).toEqual(
    ['😊', '👍🏽'],
  );
  await expect(sent.locator('a')).toHaveAttribute('href', 'https://shop.example/products/ball?a=1&b=2');
  await expect(sent).toHaveAttribute('data-clkinfo', /"messageId":"local-/);
  await expect(row(BOB)).toHaveAttribute('data-lastmsg-id', /^local-/);
  await expect(sent).toHaveAttribute('data-clkinfo', /"messageId":"p/);
  await expect(row(BOB)).toHaveAttribute('data-lastmsg-id', /^p/);
});

test('what is posted late is lost with the page', async ({page, webSite}) => {
  const {row, messages, send, log} = await open(page, webSite, {...still, post: 3000, postsLate: true});
  await row(BOB).click();
  await expect(messages).toHaveCount(3);
  await send('Price is 5');
  await page.reload();
  await row(BOB).click();
  await expect(messages).toHaveCount(3);
  await send('Price is 6');
  await expect(messages).toHaveCount(4);
  expect(await log()).toEqual([{cid: BOB, text: 'Price is 6'}]);
});

test('rows can stand in any order, and be missing for a moment', async ({page, webSite}) => {
  await open(page, webSite, {...still, shufflesRows: true, blink: 1500, rowsAtOnce: 25});
  const rows = page.locator('.contact-item-container');
  // At any other moment they may be missing.
  const drawn = await page.waitForFunction(() => {
    const all = [...document.querySelectorAll<HTMLElement>('.contact-item-container')];
    return all.length === 20 && all.map(one => one.offsetTop / 60);
  });
  const places = (await drawn.jsonValue()) || [];
  const inOrder = Array.from({length: 20}, (_, at) => at);
  expect(places).not.toEqual(inOrder);
  expect(places.toSorted((a, b) => a - b)).toEqual(inOrder);
  // Too short for an expectation, which looks now and then.
  await page.waitForFunction(() => !document.querySelector('.contact-item-container'));
  await expect(rows).toHaveCount(20);
});
