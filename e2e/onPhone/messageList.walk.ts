import type {Page} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {expect, test} from '../phone.ts';
import {ask} from '../steps.ts';

test.use({seed: 'empty'});

function addLongChat({state}: BackendControls) {
  const chat = state.chats.insert({name: '长对话', user_id: state.demoUser.user_id});
  for (let place = 1; place <= 400; place++) {
    const message = `第${place}条。${'阀门选型。'.repeat((place % 3) * 4)}`;
    state.messages.insert({chat_id: chat.id, type: place % 2 ? 'USER' : 'SYSTEM', message});
  }
}

const list = (page: Page) => page.getByTestId('message-list');
const mountedRows = (page: Page) => page.getByTestId('message-rows').locator('> *').count();
const message = (page: Page, place: number) => page.getByText(`第${place}条。`);

async function openLongChat(page: Page) {
  await page.getByRole('button', {name: '返回'}).click();
  await page.getByText('长对话', {exact: true}).click();
  await expect(message(page, 400)).toBeInViewport();
}

test('a long chat draws only what is near the view, also after a question', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  backend.scriptAnswer('any', {
    steps: [{event: {type: 'f', v: '好的。'}}, {pause: 1500}, {event: {type: 'f', v: '完。'}}],
  });
  const page = await openSignedIn();
  await openLongChat(page);
  await ask(page, '继续');
  await expect(page.getByText('好的。完。')).toBeInViewport();
  expect(await mountedRows(page)).toBeLessThanOrEqual(60);

  await expect(async () => {
    await list(page).evaluate(box => box.scrollTo(0, -box.scrollHeight));
    await expect(message(page, 1)).toBeInViewport({timeout: 300});
  }).toPass();
  expect(await mountedRows(page)).toBeLessThanOrEqual(60);

  await page.getByRole('textbox', {name: '输入问题'}).click();
  await expect(page.getByText('好的。完。')).toBeInViewport();
});

test('the first frame of a chat is full, and nothing in it moves afterwards', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  const places = page.evaluate(
    () =>
      new Promise<{newest: number; gap: number}[]>(resolve => {
        const seen: {newest: number; gap: number}[] = [];
        const look = () => {
          const rows = document.querySelector('[data-testid=message-rows]');
          const top = rows?.closest('[data-testid=message-list]')!.getBoundingClientRect().top ?? 0;
          if (rows) {
            const newest = Math.round(rows.lastElementChild!.getBoundingClientRect().top);
            seen.push({newest, gap: Math.max(rows.getBoundingClientRect().top - top, 0)});
          }
          if (seen.length < 40) requestAnimationFrame(look);
          else resolve(seen);
        };
        look();
      }),
  );
  await openLongChat(page);
  const [first, ...later] = await places;
  expect(first!.gap).toBe(0);
  expect(later).toEqual(later.map(() => first));
});

test('a chat is read like any page: keys go the right way, and copied text keeps its order', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  await openLongChat(page);
  await message(page, 399).evaluate(
    (from, to) => getSelection()!.setBaseAndExtent(from, 0, to!, to!.childNodes.length),
    await message(page, 400).elementHandle(),
  );
  expect(await page.evaluate(() => String(getSelection()))).toMatch(/^第399条.*第400条/s);

  await message(page, 400).click();
  await page.keyboard.press('PageUp');
  await expect(message(page, 400)).not.toBeInViewport();
  await expect(message(page, 392)).toBeInViewport();
});
