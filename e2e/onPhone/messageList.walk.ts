import type {Page} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {expect, test} from '../phone.ts';
import {ask, button, questionField} from '../steps.ts';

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
    (from, to) => getSelection()!.setBaseAndExtent(from, 0, to, to.childNodes.length),
    await message(page, 400).elementHandle(),
  );
  expect(await page.evaluate(() => String(getSelection()))).toMatch(/^第399条.*第400条/s);

  await message(page, 400).click();
  await page.keyboard.press('PageUp');
  await expect(message(page, 400)).not.toBeInViewport();
  await expect(message(page, 392)).toBeInViewport();
});

test('Home and End go all the way, also when the row that had the focus is no longer drawn', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  await openLongChat(page);
  await message(page, 400).click();
  await page.keyboard.press('Home');
  await expect(message(page, 1)).toBeInViewport();
  await page.keyboard.press('End');
  await expect(message(page, 400)).toBeInViewport();
  expect(await list(page).evaluate(box => box.scrollTop)).toBe(0);
});

test('an answer that grows below does not break off the glide of a key', async ({openSignedIn, backend}) => {
  addLongChat(backend);
  const line = [{event: {type: 'f', v: '又一行。\n\n'}}, {pause: 20}];
  backend.scriptAnswer('any', {steps: Array.from({length: 2000}, () => line).flat()});
  const page = await openSignedIn();
  await openLongChat(page);
  await ask(page, '继续');
  await expect(page.getByText('又一行。').nth(30)).toBeAttached();
  await page.mouse.click(200, 300);
  await page.keyboard.press('Home');
  await expect(message(page, 1)).toBeInViewport();

  // Setting the position would end the glide, which begins some frames before its first scroll event.
  const positions = await list(page).evaluate(async box => {
    const seen = new Set<number>();
    const row = box.querySelector('[data-testid=message-rows]')!;
    for (let frame = 0; frame < 60; frame++) {
      row.dispatchEvent(new KeyboardEvent('keydown', {key: 'PageDown', bubbles: true}));
      await new Promise(requestAnimationFrame);
      seen.add(box.scrollTop);
    }
    return seen.size;
  });
  // A very slow frame counts as a rest.
  expect(positions).toBeLessThan(5);
});

test('a scroll bar stays under the hand, and its ends are those of the chat', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  await openLongChat(page);
  // The browser of the walks shows no bars: this is what it tells of a drag.
  const dragTo = (part: number) =>
    list(page).evaluate(async (box, to) => {
      box.scrollTop = -to * (box.scrollHeight - box.clientHeight);
      const taken = [box.scrollTop, box.scrollHeight];
      for (let frame = 0; frame < 30; frame++) await new Promise(requestAnimationFrame);
      return {taken, held: [box.scrollTop, box.scrollHeight]};
    }, part);
  await list(page).dispatchEvent('pointerdown', {button: 0});
  const {taken, held} = await dragTo(0.5);
  expect(held).toEqual(taken);
  await dragTo(1);
  await expect(message(page, 1)).toBeInViewport();
  await dragTo(0);
  await list(page).dispatchEvent('pointerup');
  await expect(message(page, 400)).toBeInViewport();
});

test('marking text picks no message, and a click on marked text does', async ({openSignedIn, backend}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  await openLongChat(page);
  await button(page, '分享').last().click();
  const choice = page.getByRole('checkbox', {name: '第400条'});
  await expect(choice).toBeChecked();
  await message(page, 400).hover({position: {x: 2, y: 10}});
  const {x, y} = (await message(page, 400).boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(x + 150, y + 10, {steps: 3});
  await page.mouse.up();
  await expect(choice).toBeChecked();
  await page.mouse.click(x + 60, y + 10);
  await expect(choice).not.toBeChecked();
});

test('the oldest messages stay where they are while others are picked', async ({openSignedIn, backend}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  await openLongChat(page);
  await expect(async () => {
    await list(page).evaluate(box => box.scrollTo(0, -box.scrollHeight));
    await expect(message(page, 1)).toBeInViewport({timeout: 300});
  }).toPass();
  // The list takes what it shows for read at rest.
  await page.waitForTimeout(300);
  const top = async () => Math.round((await message(page, 1).boundingBox())!.y);
  const before = await top();
  await button(page, '分享').first().click();
  await expect(button(page, '创建分享链接')).toBeVisible();
  expect(Math.abs((await top()) - before)).toBeLessThan(12);
});

test('a growing answer moves nothing while messages are picked', async ({openSignedIn, backend}) => {
  addLongChat(backend);
  const line = [{event: {type: 'f', v: '又一行。\n\n'}}, {pause: 50}];
  backend.scriptAnswer('any', {steps: Array.from({length: 2000}, () => line).flat()});
  const page = await openSignedIn();
  await openLongChat(page);
  await ask(page, '继续');
  await expect(page.getByText('又一行。').nth(1)).toBeAttached();
  await button(page, '分享').last().click();
  await expect(button(page, '创建分享链接')).toBeVisible();
  const top = async () => (await message(page, 400).boundingBox())!.y;
  const before = await top();
  const count = await page.getByText('又一行。').count();
  await expect(page.getByText('又一行。').nth(count + 30)).toBeAttached();
  expect(Math.abs((await top()) - before)).toBeLessThan(2);
});

test('a question that is sent while the chat glides to its end is followed there', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  backend.scriptAnswer('any', {
    steps: [{pause: 200}, {event: {type: 'f', v: `${'球阀\n\n'.repeat(40)}答完了`}}],
  });
  const page = await openSignedIn();
  await openLongChat(page);
  await questionField(page).fill('继续');
  await list(page).evaluate(box => box.scrollTo(0, -600));
  await expect(message(page, 400)).not.toBeInViewport();
  await list(page).evaluate(
    async (box, send) => {
      (send as HTMLElement).click();
      await new Promise(requestAnimationFrame);
      // The step that a browser's glide still makes after it was ended.
      box.scrollTop = -100;
    },
    await button(page, '发送').elementHandle(),
  );
  await expect(page.getByText('答完了')).toBeInViewport();
});

test('a chat whose older rows grow while it glides to its end stays there', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  await openLongChat(page);
  await list(page).evaluate(box => box.scrollTo(0, -900));
  await expect(message(page, 391)).toBeInViewport();
  const positions = await list(page).evaluate(
    async (box, field) => {
      (field as HTMLElement).focus();
      const oldest = box.querySelector<HTMLElement>('.message-rows > :first-child')!;
      while (box.scrollTop < -300) await new Promise(requestAnimationFrame);
      oldest.style.paddingTop = '500px';
      while (box.scrollTop < 0) await new Promise(requestAnimationFrame);
      const seen = new Set<number>();
      for (let frame = 0; frame < 30; frame++) {
        await new Promise(requestAnimationFrame);
        seen.add(box.scrollTop);
      }
      return [...seen];
    },
    await questionField(page).elementHandle(),
  );
  expect(positions).toEqual([0]);
});

test('a question may be sent while rows are built ahead', async ({openSignedIn, backend}) => {
  addLongChat(backend);
  backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: '答完了'}}]});
  const page = await openSignedIn();
  await openLongChat(page);
  await questionField(page).fill('继续');
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setCPUThrottlingRate', {rate: 6});
  await list(page).evaluate(
    async (box, send) => {
      box.scrollTop = -20_000;
      // One frame draws what is in view, the next asks for what lies ahead.
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
      (send as HTMLElement).click();
    },
    await button(page, '发送').elementHandle(),
  );
  await expect(page.getByText('答完了')).toBeInViewport();
});

test('what is being read moves with the hand alone while a row grows below', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  await openLongChat(page);
  await list(page).evaluate(box => box.scrollTo(0, -900));
  await expect(message(page, 391)).toBeInViewport();
  const places = await list(page).evaluate(
    async (box, read) => {
      const newest = box.querySelector<HTMLElement>('.message-rows > :last-child')!;
      const seen = new Set<number>();
      for (let frame = 0; frame < 30; frame++) {
        await new Promise(resolve => setTimeout(resolve));
        const step = frame % 2 ? 250 : -250;
        box.scrollTop += step;
        newest.style.paddingBottom = `${frame * 5}px`;
        await new Promise(requestAnimationFrame);
        // Heard after the list's own observer, just before the paint.
        await new Promise(resolve => new ResizeObserver(resolve).observe(box));
        seen.add(Math.round(read.getBoundingClientRect().top + Math.min(step, 0)));
      }
      return [...seen];
    },
    await message(page, 391).elementHandle(),
  );
  expect(places).toHaveLength(1);
});

test('a rating changes the glyph of its own button, which keeps the focus, and of no other', async ({
  openSignedIn,
  backend,
}) => {
  addLongChat(backend);
  const page = await openSignedIn();
  await openLongChat(page);
  const likes = button(page, '点赞');
  // A glyph is drawn, or a picture of it lies behind the button.
  const fills = (from: number) =>
    likes.evaluateAll(
      (all, start) =>
        (all as HTMLElement[]).slice(start).map(one => {
          const glyph = one.innerHTML || decodeURIComponent(getComputedStyle(one).backgroundImage);
          return /<svg[^>]* fill="(?!none)/.test(glyph);
        }),
      from,
    );
  // The first filled glyph is drawn, the second is a copy.
  await likes.nth(-1).click();
  await expect.poll(() => fills(-3)).toEqual([false, false, true]);
  await likes.nth(-2).click();
  await expect.poll(() => fills(-3)).toEqual([false, true, true]);
  await expect(likes.nth(-2)).toBeFocused();
});
