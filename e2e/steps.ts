import {expect, type Page} from '@playwright/test';

export const button = (page: Page, name: string) => page.getByRole('button', {name, exact: true});
export const tab = (page: Page, name: string) => page.getByRole('tab', {name});

/** A whole text, where it is to be seen: covered screens keep theirs. */
export const shown = (page: Page, text: string) =>
  page.getByText(text, {exact: true}).filter({visible: true});

/** Types a right code into the field that waits for it. Each stage is checked, so that a failure names its own. */
export async function enterCode(page: Page) {
  const field = page.getByLabel('验证码', {exact: true});
  await expect(field).toBeFocused();
  await page.keyboard.type('12345');
  await expect(field).toHaveValue('12345');
  const [reply] = await Promise.all([page.waitForResponse('**/auth/login-otp'), page.keyboard.type('6')]);
  expect(reply.status()).toBe(200);
  await expect(field).toBeHidden();
}

/** Where the user writes to the assistant. */
export const questionField = (page: Page) => page.getByRole('textbox', {name: '输入问题'});

/** Nobody finds the button sooner. Right after an answer's end, a press on it was meant to stop that, and sends nothing. */
const REACTION_MS = 400;

export async function ask(page: Page, question: string) {
  await questionField(page).fill(question);
  await page.waitForTimeout(REACTION_MS);
  await button(page, '发送').click();
}

/** From the chat that the app opens on to the tabs behind it. */
export async function leaveFirstChat(page: Page) {
  await questionField(page).waitFor();
  await page.getByRole('button', {name: '返回'}).click();
}

export async function openTab(page: Page, name: string) {
  await leaveFirstChat(page);
  await tab(page, name).click();
}

/** The user looks at another window for a moment, and comes back to this one. */
export const turnTo = (page: Page) =>
  page.evaluate(() => {
    document.hasFocus = () => false;
    window.dispatchEvent(new Event('blur'));
    document.hasFocus = () => true;
    window.dispatchEvent(new Event('focus'));
  });

/** As the browser tells it when the user changes to another app and comes back. */
export const showPage = (page: Page, state: 'visible' | 'hidden') =>
  page.evaluate(visibility => {
    Object.defineProperty(document, 'visibilityState', {value: visibility, configurable: true});
    document.dispatchEvent(new Event('visibilitychange'));
  }, state);
