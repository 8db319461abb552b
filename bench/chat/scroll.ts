import type {JSHandle} from '@playwright/test';
import {medianOfThree, type Figure} from '../figures.ts';
import {liftPointer} from '../pageTools.ts';
import type {PhonePage} from '../phonePage.ts';
import {ask} from '../stream.ts';
import {watchTasks} from '../tasks.ts';
import type {WatchedPage} from '../watchedPage.ts';
import {
  ANSWERS,
  LENGTH,
  goToList,
  isChecked,
  openChat,
  openRival,
  openWithChats,
  slowly,
} from './longChat.ts';

/** Long ones are several times as high. */
const SCROLLED = {short: 200, long: 50};
const MS_PER_MESSAGE = 10;

/** Flings the list up until this text is drawn. As under a finger, the list moves between two frames. */
const scrollUpTo = (handle: JSHandle<Element>, text: string) =>
  handle.evaluate(
    (list, sought) =>
      new Promise<void>(resolve => {
        let isDrawn = false;
        const watcher = new MutationObserver(changes => {
          const rows = changes.flatMap(({addedNodes}) => [...addedNodes]);
          isDrawn ||= rows.some(one => one.textContent?.includes(sought));
        });
        watcher.observe(list.querySelector('[data-testid=message-rows]')!, {childList: true});
        const {port1, port2} = new MessageChannel();
        port1.onmessage = () => {
          if (isDrawn) return resolve(watcher.disconnect());
          list.scrollTop -= 120;
          requestAnimationFrame(() => port2.postMessage(null));
        };
        port2.postMessage(null);
      }),
    text,
  );

/** Goes up past so many messages of the open chat, from its newest one. */
const scroll = (watched: WatchedPage, messages: number) =>
  slowly(watched, async () => {
    const {page, work} = watched;
    await liftPointer(page);
    // Found beforehand: the search brings a script of its own into the page, which is a long task.
    const list = await page.getByTestId('message-list').evaluateHandle(element => element);
    const longestTask = await watchTasks(page);
    const before = await work();
    await scrollUpTo(list, `第 ${LENGTH - messages + 1} 个问题`);
    const script = (await work()).script - before.script;
    return {script, longest: await longestTask()};
  });

async function openAnew(phone: PhonePage): Promise<void> {
  await openChat(phone.page);
  await isChecked(phone);
  await phone.page.waitForTimeout(500);
}

async function measureApp(phone: PhonePage, kind: keyof typeof SCROLLED, when: string) {
  const {script, longest} = await scroll(phone, SCROLLED[kind]);
  // What the reader has left behind is dropped once the list rests.
  await phone.page.waitForTimeout(1_000);
  const rows = await phone.page.getByTestId('message-rows').locator('> *').count();
  const what = `  script for ${SCROLLED[kind]} ${kind} messages scrolled ${when}`;
  const figures: Figure[] = [
    {what, unit: 'ms', value: script, atMost: SCROLLED[kind] * MS_PER_MESSAGE},
    {what: '  longest task in that scroll', unit: 'ms', value: longest, atMost: 50},
    {what: '  rows mounted after it', unit: '', value: rows, atMost: 60},
  ];
  return {script, longest, figures};
}

async function measureAfterQuestion(phone: PhonePage, kind: keyof typeof SCROLLED): Promise<Figure[]> {
  await openAnew(phone);
  phone.backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: '好的。'}}]});
  await ask(phone.page, '继续');
  await phone.page.getByText('好的。').last().waitFor();
  await isChecked(phone);
  const {figures} = await measureApp(phone, kind, 'after a question');
  await goToList(phone.page);
  return figures;
}

/** What it takes to go up through a long chat. */
export async function measure(): Promise<Figure[]> {
  const rival = await openRival();
  const phone = await openWithChats(ANSWERS.short);
  const figures = await medianOfThree(async () => {
    await openChat(rival.page);
    const plain = await scroll(rival, SCROLLED.short);
    await goToList(rival.page);
    await openAnew(phone);
    const app = await measureApp(phone, 'short', 'from the newest');
    await goToList(phone.page);
    const beside = ' beside plain bubbles';
    return [
      {
        what: `Script for ${SCROLLED.short} messages scrolled${beside}`,
        unit: 'ms',
        rival: plain.script,
        value: app.script,
        ratioAtMost: 0.5,
      },
      {
        what: `Longest task there${beside}`,
        unit: 'ms',
        rival: plain.longest,
        value: app.longest,
        ratioAtMost: 1.2,
      },
      ...app.figures,
    ];
  });
  await rival.close();
  figures.push(...(await measureAfterQuestion(phone, 'short')));
  await phone.close();

  const long = await openWithChats(ANSWERS.long);
  const measureLong = async () => {
    await openAnew(long);
    const app = await measureApp(long, 'long', 'from the newest');
    await goToList(long.page);
    return app.figures;
  };
  figures.push(...(await medianOfThree(measureLong)), ...(await measureAfterQuestion(long, 'long')));
  await long.close();
  return figures;
}
