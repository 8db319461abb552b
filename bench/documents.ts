import type {Figure} from './figures.ts';
import {timePress} from './pageTools.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {writeReport} from './reportText.ts';

const ROUNDS = 5;

/** From the press on the terms to their first lines. */
async function timeTerms({page, backend}: PhonePage, length: number): Promise<number> {
  const text = backend.reply('GET /documentation', {
    json: {data: {content: `${writeReport(length)}\n\n全文完`}},
  });
  const ms = await timePress(page, page.getByRole('button', {name: '服务条款'}), '1. 德国工业阀门市场');
  await page.getByText('全文完').waitFor({state: 'attached'});
  text.remove();
  await page.goBack();
  await page.waitForTimeout(500);
  return ms;
}

/** The legal texts. */
export async function measure(): Promise<Figure[]> {
  const phone = await openPhonePage();
  await phone.page.getByRole('button', {name: '返回'}).click();
  await phone.page.getByRole('tab', {name: '我的'}).click();
  await phone.page.getByText('关于Tessaly').click();
  const best = {small: Infinity, large: Infinity};
  for (let round = 0; round < ROUNDS; round++) {
    best.small = Math.min(best.small, await timeTerms(phone, 20_000));
    best.large = Math.min(best.large, await timeTerms(phone, 200_000));
  }
  await phone.close();
  return [
    {what: 'First lines of terms of 20,000 and 200,000 characters', unit: 'ms', ...best, ratioAtMost: 1.5},
  ];
}
