import type {Locator} from '@playwright/test';
import {expect, test} from '../phone.ts';
import {openTab} from '../steps.ts';

/** Puts a finger on the sheet's handle, pulls it down and lets go. Gives how far the sheet had followed. */
async function pull(handle: Locator, distance: number): Promise<number> {
  const page = handle.page();
  const {x, y, width} = (await handle.boundingBox())!;
  const [fingerX, fingerY] = [x + width / 2, y + 14];
  await page.mouse.move(fingerX, fingerY);
  await page.mouse.down();
  await page.mouse.move(fingerX, fingerY + distance, {steps: 5});
  const followed = (await handle.boundingBox())!.y - y;
  await page.mouse.up();
  return followed;
}

test('a sheet follows the finger, and a dialog above it closes alone', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  await openTab(page, '我的');
  const entry = page.getByRole('button', {name: '我共享的链接'});
  await entry.click();

  const handle = page.getByTestId('modal-handle');
  const sheetTop = async () => (await handle.boundingBox())!.y;
  await expect(page.getByRole('dialog')).toBeVisible();
  const rest = await sheetTop();
  expect(await pull(handle, 90)).toBeCloseTo(90, 1);
  await expect.poll(sheetTop).toBeCloseTo(rest, 1);
  expect(await pull(handle, 120)).toBeCloseTo(120, 1);
  await expect(handle).toHaveCount(0);
  await expect(entry).toBeFocused();

  await entry.click();
  await page.getByRole('button', {name: '删除链接'}).first().click();
  const question = page.getByRole('dialog', {name: '永久删除共享链接'});
  await question.getByRole('heading').click();
  await expect(question).toBeVisible();
  await page.mouse.click(195, 30);
  await expect(question).toHaveCount(0);
  await expect(handle).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(handle).toHaveCount(0);

  // Also while it is still on its way in.
  await entry.press('Enter');
  await page.keyboard.press('Escape');
  await expect(handle).toHaveCount(0);
  expect(backend.requests.filter(({method}) => method === 'DELETE')).toEqual([]);
});

test('a form keeps clear of its buttons above an open keyboard', async ({openSignedIn}) => {
  const page = await openSignedIn();
  await openTab(page, '我的');
  await page.getByText('账号与安全').click();
  await page.getByText('注销账号').click();
  const code = page.getByPlaceholder('请输入手机验证码');
  await code.click();
  await page.setViewportSize({width: 360, height: 360});
  await code.scrollIntoViewIfNeeded();
  const bottomOf = async (found: Locator) => {
    const {y, height} = (await found.boundingBox())!;
    return y + height;
  };
  const button = page.getByRole('button', {name: '确认注销'});
  await expect.poll(async () => (await bottomOf(code)) <= (await button.boundingBox())!.y).toBe(true);
  expect(await bottomOf(button)).toBeLessThan(360);
});
