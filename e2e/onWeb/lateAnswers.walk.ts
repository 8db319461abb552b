import type {Page} from '@playwright/test';
import {NEWCOMER_PHONE} from '../../backend/demo/newcomer.ts';
import {expect, test} from '../web.ts';

const LEADER = '13800138000';
const MEMBER = '13800138002';

/** What may go away again: words of waiting, the letter of a picture, the offered questions and the clock. */
const PASSING = /加载|^.?$|^\d+$|^(从多个维度|帮我挖掘|我是一家|你能帮我)/;

/** Notes every line that the page has ever shown. */
const watchLines = (page: Page) =>
  page.addInitScript(() => {
    const seen = new Set<string>();
    Object.assign(window, {seen});
    const look = () => {
      for (const line of document.body?.innerText.split('\n') ?? []) seen.add(line.trim());
      requestAnimationFrame(look);
    };
    look();
  });

const linesTakenBack = (page: Page) =>
  page.evaluate(() => {
    const now = new Set(document.body.innerText.split('\n').map(line => line.trim()));
    return [...(window as unknown as {seen: Set<string>}).seen].filter(line => !now.has(line));
  });

for (const [who, phone, path] of [
  ['a member of a team', MEMBER, '/chat'],
  ['the leader of a team', LEADER, '/chat'],
  ['a newcomer', NEWCOMER_PHONE, '/chat'],
  ['a newcomer', NEWCOMER_PHONE, '/credit-modal'],
] as const) {
  test(`${who} is told nothing on ${path} that a later answer takes back`, async ({
    page,
    backend,
    openSignedIn,
  }) => {
    const user = backend.state.users.find(one => one.phone.endsWith(phone))!;
    user.package_discount_expire_at = new Date(Date.now() + 86_400_000).toISOString().slice(0, -1);
    // The record comes last, and the balance before it.
    const [record, balance] = [backend.hold('GET /user-info/:id'), backend.hold('GET /users/:id/points')];
    await watchLines(page);
    await openSignedIn(path, user.user_id);
    await Promise.all([record.arrived, balance.arrived]);
    await expect(page.getByText(path === '/chat' ? '你能帮我做什么' : '会员中心')).toBeVisible();
    balance.release();
    await page.waitForTimeout(300);
    record.release();
    await page.waitForTimeout(1000);
    expect((await linesTakenBack(page)).filter(line => !PASSING.test(line))).toEqual([]);
  });
}
