import {ELSEWHERE_PATH, INBOX_PATH, SIGN_IN_PATH} from '../../backend/inbox/places.ts';
import {expect, test} from './alone.ts';
import {layInbox} from './standIn.ts';

const SIGNED_OUT = {type: 'LOGIN_STATUS', isLoggedIn: false};
const SIGNED_IN = {type: 'LOGIN_STATUS', isLoggedIn: true, aliId: 's1'};

test('reports the seller once and each console line once, however often it is injected', async ({
  openInbox,
  page,
}) => {
  const inbox = await openInbox();
  expect([await inbox.bootstrap(), await inbox.bootstrap()]).toEqual([true, true]);
  await page.evaluate(function writesALine() {
    const circle: Record<string, unknown> = {};
    circle.self = circle;
    console.warn('line', null, undefined, {a: [1]}, circle, 7);
  });
  await inbox.pass(5000);

  expect(await inbox.posted('LOGIN_STATUS')).toEqual([{...SIGNED_IN, name: 'li Wei'}]);
  expect((await inbox.posted('CONSOLE_LOG')).filter(({level}) => level === 'warn')).toEqual([
    {
      type: 'CONSOLE_LOG',
      level: 'warn',
      message: 'line null undefined {"a":[1]} [Object] 7',
      stack: expect.stringContaining('writesALine'),
      timestamp: expect.stringMatching(/^\d{4}-.*\.\d{3}Z$/),
    },
  ]);
});

test('says nothing of a seller who is not named yet, and no name behind a full-width colon', async ({
  page,
  tab,
}) => {
  await layInbox(page, {host: 'inbox.localhost', options: {id: 10_000, list: 20_000, variant: 'colon'}});
  await page.goto(tab.origin('inbox') + INBOX_PATH);
  await tab.bootstrap();
  await tab.pass(9500);
  expect(await tab.posted('LOGIN_STATUS')).toEqual([]);
  await tab.pass(20_000);
  expect(await tab.posted('LOGIN_STATUS')).toEqual([SIGNED_IN]);
});

test('brings a strayed page home, shows the login form, and lets the seller in', async ({page, tab}) => {
  await page.goto(tab.origin('other') + ELSEWHERE_PATH);
  await tab.bootstrap();
  await tab.pass(1900);
  // A browser leaves a moment after it was told to.
  await page.waitForTimeout(500);
  expect(page.url()).toContain(ELSEWHERE_PATH);
  // Time passes in a document that is about to go.
  const passInto = async (path: string) => {
    await Promise.all([page.waitForURL(`**${path}*`), tab.pass(400).catch(() => {})]);
  };
  await passInto(INBOX_PATH);
  await passInto(SIGN_IN_PATH);

  await tab.bootstrap();
  await tab.pass(10_000);
  await expect(page.locator('.sign-in-form-pc')).toBeInViewport();
  expect(await tab.posted('LOGIN_STATUS')).toEqual([SIGNED_OUT]);

  await page.getByRole('button', {name: '登录'}).click();
  await page.locator('.icon-tip').waitFor();
  await tab.bootstrap();
  expect(await tab.posted('LOGIN_STATUS')).toMatchObject([{isLoggedIn: true}]);
});

test('gives a slow line time to bring a strayed page home', async ({page, tab}) => {
  await page.goto(tab.origin('other') + ELSEWHERE_PATH);
  const ways: string[] = [];
  page.on('console', line => line.text().includes('redirect to') && ways.push(line.text()));
  // Never answered.
  await page.route(`**${INBOX_PATH}*`, () => {});
  await tab.bootstrap();
  await tab.pass(3900);
  expect(ways).toHaveLength(1);
});
