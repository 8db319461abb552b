import {expect, type Page} from '@playwright/test';
import {delaysFromEnvironment, slownessOf} from '../../backend/inbox/delays.ts';
import type {BackendControls} from '../../backend/server.ts';

/** The page's scripts wait for a page that is slow on purpose. */
export const PATIENCE = {timeout: 15_000 + slownessOf(delaysFromEnvironment())};

const seen = (page: Page, testId: string) => page.getByTestId(testId).filter({visible: true});

export const chooser = (page: Page) => page.getByRole('dialog', {name: '选择要关联的会话'});

export const inquirerRows = (page: Page) => seen(page, 'inquirer-row');
export const inquirerRow = (page: Page, name: string) =>
  inquirerRows(page).filter({has: page.getByText(name, {exact: true})});

export const bubbles = (page: Page) => seen(page, 'inquiry-message');
export const bubble = (page: Page, text: string) => bubbles(page).getByText(text, {exact: true});

export const replyBox = (page: Page) => page.getByRole('textbox', {name: '输入消息'});

/** The line of the customer's information that has this label. */
export const customerFact = (page: Page, label: string) =>
  seen(page, 'customer-fact').filter({has: page.getByText(label, {exact: true})});

/** How many messages of a conversation the backend holds, and whether it takes them for all. */
export function storedOf(
  cid: string,
  {state}: BackendControls,
): [count: number, isWhole: boolean] | undefined {
  const buyer = state.inquirers.find(({ali_inquirer_id: id}) => id === cid);
  return buyer && [state.inquirerMessages.group(buyer.id).length, buyer.fully_sync];
}

export async function openInquirer(page: Page, name: string) {
  await inquirerRow(page, name).click(PATIENCE);
  await expect(bubbles(page).first()).toBeVisible(PATIENCE);
}

export async function reply(page: Page, text: string) {
  await replyBox(page).fill(text);
  await page.getByRole('button', {name: '发送', exact: true}).click();
}

export async function scrollToOldest(page: Page) {
  const list = page.getByTestId('message-list').filter({visible: true});
  await expect(async () => {
    const moved = await list.evaluate(async scroller => {
      const before = scroller.scrollTop;
      scroller.scrollTop = -scroller.scrollHeight;
      await new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)));
      return scroller.scrollTop - before;
    });
    expect(moved).toBe(0);
  }).toPass({intervals: [0]});
}

export async function pullDown(page: Page) {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', {type, touchPoints: y ? [{x: 200, y}] : []});
  await touch('touchStart', 200);
  await touch('touchMove', 260);
  await touch('touchMove', 340);
  await touch('touchEnd');
  await finger.detach();
}
