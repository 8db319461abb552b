import type {Figure} from './figures.ts';
import {openPhonePage} from './phonePage.ts';

const WATCHED_MS = 2500;

const filled = (unit: string, start = '') => start + unit.repeat(Math.floor(100_000 / unit.length));

const TEXTS = {
  'huge tables': filled(`${'|a'.repeat(300)}|\n${'|-'.repeat(300)}|\n${'|\n'.repeat(300)}\n`),
  'tiny tables': filled('|a|b|\n|-|-|\n\n'),
  'list items': filled('- a\n'),
  marks: filled('*a* '),
  pictures: filled('![](x)\n\n'),
  diagrams: filled('```mermaid\na\n```\n'),
  'brackets behind an address': filled(')', 'https://a.example/'),
};

declare global {
  interface Window {
    longestTask: number;
  }
}

function watchTasks(): void {
  window.longestTask = 0;
  new PerformanceObserver(tasks => {
    window.longestTask = Math.max(window.longestTask, ...tasks.getEntries().map(({duration}) => duration));
  }).observe({type: 'longtask'});
}

/** How long an answer of 100 kB that is made to be hard holds the page. */
export async function measure(): Promise<Figure[]> {
  const {page, close} = await openPhonePage({
    script: watchTasks,
    fill({state}) {
      for (const [name, message] of Object.entries(TEXTS)) {
        const chat = state.chats.insert({user_id: state.demoUser.user_id, name});
        state.messages.insert({chat_id: chat.id, type: 'SYSTEM', message});
      }
    },
  });
  const figures: Figure[] = [];
  for (const name of Object.keys(TEXTS)) {
    await page.reload();
    await page.getByRole('button', {name: '返回'}).click();
    await page.getByText(name).waitFor();
    await page.evaluate(() => (window.longestTask = 0));
    await page.getByText(name).click();
    await page.waitForTimeout(WATCHED_MS);
    const value = await page.evaluate(() => window.longestTask);
    figures.push({what: `Longest halt over 100 kB of ${name}`, unit: 'ms', value, atMost: 1000});
  }
  await close();
  return figures;
}
