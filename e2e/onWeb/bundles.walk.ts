import {globSync, readFileSync} from 'node:fs';
import {join} from 'node:path';
import type {Page} from '@playwright/test';
import {expect, test} from '../web.ts';

const DIST = join(import.meta.dirname, '../../dist');

/** A text that only the script of each of these has. */
const MARKS = {
  frame: 'useProfileModal must be used',
  sidebar: 'SHOW_SIDEBAR',
  inbox: '桌面端加载更多询盘人失败',
  payment: '支付二维码',
  mail: '添加邮箱失败',
  team: '通过邮箱邀请成员',
};

const scriptsOf = (build: string) => globSync(`${build}/_expo/**/*.js`, {cwd: DIST});
const read = (file: string) => readFileSync(join(DIST, file), 'utf8');
const sizeOf = (files: string[]) => files.reduce((size, file) => size + Buffer.byteLength(read(file)), 0);

function marksIn(files: string[]): string[] {
  const text = files
    .map(read)
    .join()
    .replace(/\\u([\da-f]{4})/gi, (_escape, code: string) => String.fromCharCode(parseInt(code, 16)));
  return Object.entries(MARKS).flatMap(([name, mark]) => (text.includes(mark) ? [name] : []));
}

function watchScripts(page: Page): string[] {
  const files: string[] = [];
  page.on('request', request => {
    if (request.resourceType() === 'script') files.push(`web${new URL(request.url()).pathname}`);
  });
  return files;
}

test('the sign-in shows after at most 40 % of the script', async ({page}) => {
  test.skip(Boolean(process.env.QUICK_BUILD), 'A quick build keeps what nothing uses.');
  const loaded = watchScripts(page);
  await page.goto('/login');
  await expect(page.getByText('隐私政策').first()).toBeVisible();
  const share = sizeOf(loaded) / sizeOf(scriptsOf('web'));
  console.log(`Script until the sign-in: ${sizeOf(loaded)} bytes, ${(share * 100).toFixed(1)} %`);
  expect(share).toBeLessThanOrEqual(0.4);
});

test('the visitor of a share link loads none of the app around it, and the phone none of the web', async ({
  page,
  backend,
}) => {
  expect(marksIn(scriptsOf('web'))).toEqual(Object.keys(MARKS));
  expect(marksIn(scriptsOf('phone')).filter(name => name === 'frame' || name === 'sidebar')).toEqual([]);

  const loaded = watchScripts(page);
  await page.goto(`/sharing?sharing_hash=${backend.state.sharings.all()[0]!.hash}`);
  await expect(page.getByText('已思考').first()).toBeVisible();
  expect(marksIn(loaded)).toEqual([]);
});

test("a visitor's page asks for all its scripts beside the first one", async ({page, backend}) => {
  const pages = [
    ['/login', '隐私政策'],
    ['/privacy/', '隐私政策'],
    [`/sharing?sharing_hash=${backend.state.sharings.all()[0]!.hash}`, '已思考'],
  ] as const;
  for (const [path, text] of pages) {
    await page.goto(path);
    await expect(page.getByText(text).first()).toBeVisible();
    const askedBy = await page.evaluate(() =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({name}) => name.endsWith('.js'))
        .map(({initiatorType}) => initiatorType),
    );
    // The page's own three, then a link for each other.
    expect(askedBy.filter(type => type !== 'link')).toHaveLength(3);
    expect(askedBy.length).toBeGreaterThan(3);
  }
});

test('the app is fetched while somebody signs in', async ({page}) => {
  const loaded = watchScripts(page);
  await page.goto('/login');
  await expect(page.getByText('隐私政策').first()).toBeVisible();
  await page.waitForLoadState('networkidle');
  expect(marksIn(loaded)).toEqual([]);
  await page.keyboard.press('1');
  await expect.poll(() => marksIn(loaded)).toContain('frame');
  await expect(page).toHaveURL('/login');
});
