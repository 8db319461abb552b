import type {Page} from '@playwright/test';

/** Where the user writes to the assistant. */
export const questionField = (page: Page) => page.getByRole('textbox', {name: '输入问题'});

export async function ask(page: Page, question: string) {
  await questionField(page).fill(question);
  await page.getByRole('button', {name: '发送', exact: true}).click();
}

/** From the chat that the app opens on to the tabs behind it. */
export async function leaveFirstChat(page: Page) {
  await questionField(page).waitFor();
  await page.getByRole('button', {name: '返回'}).click();
}

export async function openTab(page: Page, name: string) {
  await leaveFirstChat(page);
  await page.getByRole('tab', {name}).click();
}
