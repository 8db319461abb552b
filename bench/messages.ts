import type {Page} from '@playwright/test';
import type {BackendControls} from '../backend/server.ts';
import type {Figure} from './figures.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {scrollOn, timePress} from './pageTools.ts';

const OPENINGS = 5;
const END = '到此为止';

const diagrams = (count: number) =>
  Array.from({length: count}, (_, at) => `\`\`\`mermaid\nflowchart LR\n  A${at} --> B${at}\n\`\`\`\n\n`).join(
    '',
  );

function table(rows: number): string {
  const line = (cell: string) => `|${` ${cell} |`.repeat(6)}\n`;
  return line('公司') + line('--') + line('硬质合金刀具、铣刀与数控机床的配件').repeat(rows);
}

/** A chat with this one answer. */
function addAnswer({state}: BackendControls, name: string, text: string): void {
  const chat = state.chats.insert({name, user_id: state.demoUser.user_id});
  state.messages.insert({chat_id: chat.id, type: 'USER', message: '看看'});
  state.messages.insert({chat_id: chat.id, type: 'SYSTEM', message: `${text}\n\n${END}，${name}`});
}

async function goToList(page: Page): Promise<void> {
  await page.getByRole('button', {name: '返回'}).click();
  await page.getByRole('tab', {name: '对话'}).waitFor();
}

const open = ({page}: PhonePage, name: string) =>
  timePress(page, page.getByText(name, {exact: true}), `${END}，${name}`);

/** The most diagrams that have a page of their own at a time while the user reads on. */
async function countDiagramPages(phone: PhonePage, name: string): Promise<number> {
  const {page} = phone;
  await open(phone, name);
  let most = 0;
  for (let part = 0; part < 8; part++) {
    await page.waitForTimeout(600);
    most = Math.max(most, await page.locator('iframe[title="图表"]').count());
    await scrollOn(page, 1_200);
  }
  await goToList(page);
  return most;
}

async function timeOpening(phone: PhonePage, name: string): Promise<number> {
  let best = Infinity;
  for (let opening = 0; opening < OPENINGS; opening++) {
    const before = await phone.work();
    await open(phone, name);
    best = Math.min(best, (await phone.work()).all - before.all);
    await goToList(phone.page);
  }
  return best;
}

/** What a single answer can hold much of. */
export async function measure(): Promise<Figure[]> {
  const phone = await openPhonePage({
    fill: backend => {
      for (const count of [3, 50]) addAnswer(backend, `${count} 张图`, diagrams(count));
      for (const count of [50, 200]) addAnswer(backend, `${count} 行`, table(count));
    },
  });
  await goToList(phone.page);
  const figures: Figure[] = [
    {
      what: 'Opening a table of 50 and 200 rows',
      unit: 'ms',
      small: await timeOpening(phone, '50 行'),
      large: await timeOpening(phone, '200 行'),
      ratioAtMost: 4.5,
    },
    {
      what: 'Diagrams of 50 that keep a page of their own',
      unit: '',
      value: await countDiagramPages(phone, '50 张图'),
      atMost: 4,
    },
  ];
  await phone.close();
  return figures;
}
