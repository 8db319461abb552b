import type {Page} from '@playwright/test';
import {expect, IN_THE_HAND, test} from '../web.ts';

const INSTALLER = 'GET /downloads/android/latest.apk';
const ANDROID = 'Mozilla/5.0 (Linux; Android 14; Pixel 8) Chrome/130.0 Mobile Safari/537.36';

async function visitAs(page: Page, userAgent: string) {
  await page.addInitScript(value => Object.defineProperty(navigator, 'userAgent', {value}), userAgent);
  await page.goto('/download');
}

test.describe('on a phone', () => {
  test.use(IN_THE_HAND);

  test('hands out the installer', async ({page, backend}) => {
    await visitAs(page, ANDROID);
    await page.getByText('下载 Android 客户端').click();
    await expect.poll(() => backend.requestsTo(INSTALLER)).toHaveLength(1);
    await expect(page.getByRole('dialog')).toHaveCount(0);
  });

  test("shows the way out of WeChat's browser instead", async ({page, backend}) => {
    await visitAs(page, `${ANDROID} MicroMessenger/8.0`);
    const guide = page.getByText('点击右上角 ···');
    await expect(guide).toBeVisible();
    await page.mouse.click(100, 500);
    await expect(guide).toHaveCount(0);
    await page.getByText('下载 Android 客户端').click();
    await expect(guide).toBeVisible();
    expect(backend.requestsTo(INSTALLER)).toEqual([]);
  });
});

test.describe('at a desk', () => {
  test.use({
    viewport: {width: 600, height: 900},
    settings: {EXPO_PUBLIC_DESKTOP_WINDOWS_DOWNLOAD_URL: '', EXPO_PUBLIC_DESKTOP_MAC_APPLE_DOWNLOAD_URL: ''},
  });

  test('offers what is configured and codes for a phone, however narrow the window', async ({page}) => {
    await page.goto('/download');
    await expect(page.getByRole('button')).toHaveText(['下载 Mac（Intel 芯片）']);
    await expect(page.getByText('Windows 下载链接尚未配置')).toBeVisible();
    await expect(page.getByRole('img', {name: '下载二维码'})).toHaveCount(2);
  });
});
