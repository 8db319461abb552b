import type {Page} from '@playwright/test';
import {serverTime} from '../../backend/data/time.ts';
import {NAVIGATION_ROUTES} from '../../src/core/constants.ts';
import {expect, NARROW, test, WIDE} from '../web.ts';

const {
  HOME,
  LOGOUT,
  REPORT,
  PROFILE,
  NOT_FOUND,
  LOGIN,
  LOGIN_FORM,
  OTP_CODE,
  REGISTER,
  INVITATION_CODE,
  ...others
} = NAVIGATION_ROUTES;
const SIGN_IN_PATHS = [LOGIN_FORM, OTP_CODE, REGISTER, INVITATION_CODE, LOGIN];
/** Paths with a name but no page, and the page that says so. */
const UNKNOWN_PATHS = [LOGOUT, REPORT, PROFILE, NOT_FOUND];

/** Moves as the browser's arrows do, without loading the app again, and waits for the page's scripts and data. */
async function moveTo(page: Page, path: string, underWay: Set<unknown>) {
  await page.evaluate(async to => {
    history.pushState(null, '', to);
    dispatchEvent(new PopStateEvent('popstate'));
    await new Promise(requestAnimationFrame);
  }, path);
  const isAtRest = async () => {
    const before = underWay.size;
    await page.evaluate(() => new Promise(drawn => requestAnimationFrame(() => setTimeout(drawn))));
    return before + underWay.size === 0;
  };
  await expect.poll(isAtRest, {message: `${path} comes to rest`, intervals: [20]}).toBe(true);
}

/** What a user can read, the sidebar apart. */
const pageText = (page: Page) =>
  page.evaluate(() => {
    const sidebar = document.querySelector<HTMLElement>('[role=complementary][aria-label=侧边栏]');
    return document.body.innerText.replace(sidebar?.innerText ?? '', '').trim();
  });

for (const [width, viewport] of Object.entries({wide: WIDE, narrow: NARROW})) {
  test(`every address draws its page in a ${width} window, with a quiet console`, async ({
    page,
    backend,
    openSignedIn,
  }) => {
    test.slow();
    const complaints: string[] = [];
    const underWay = new Set<unknown>();
    page.on('console', line => {
      if (['error', 'warning'].includes(line.type())) complaints.push(`${page.url()}: ${line.text()}`);
    });
    page.on('request', request => underWay.add(request));
    page.on('requestfinished', request => underWay.delete(request));
    page.on('requestfailed', request => underWay.delete(request));

    async function visit(paths: string[], isKnown = true) {
      for (const path of paths) {
        await moveTo(page, path, underWay);
        await expect.poll(() => pageText(page), {message: `${path} is not blank`}).not.toBe('');
        const text = await pageText(page);
        expect(text, path).not.toMatch(/页面出错了|页面加载失败/);
        expect(text.includes('页面未找到'), `${path} is unknown`).toBe(!isKnown);
      }
    }

    await page.setViewportSize(viewport);
    await page.goto(HOME);
    await expect(page).toHaveURL(LOGIN);
    await visit(SIGN_IN_PATHS);
    await visit(UNKNOWN_PATHS, false);
    // With the rights of the platform's staff, whose pages send everybody else away.
    const {user_id} = backend.signIn();
    Object.assign(
      backend.state.users.find(user => user.user_id === user_id)!,
      {
        is_registration_admin: true,
        platform: {is_platform_admin: true, can_view: true, can_edit: true},
      },
    );
    // The staff see what is of today, and shortly after midnight nothing else is.
    backend.state.files.all()[0]!.created_at = serverTime();
    await openSignedIn();
    await expect(page.getByRole('main')).toBeVisible();
    await visit(Object.values(others));
    expect(complaints).toEqual([]);
  });
}
