import {expect, test} from '../phone.ts';
import {ask, button, leaveFirstChat} from '../steps.ts';

test.use({seed: 'empty'});

test('a table of 90,000 cells and an address of 30,000 brackets are drawn', async ({
  openSignedIn,
  backend,
}) => {
  const {chats, messages, demoUser} = backend.state;
  const {id: chat_id} = chats.insert({user_id: demoUser.user_id, name: '大表'});
  const table = `${'|a'.repeat(300)}|\n${'|-'.repeat(300)}|\n${'|\n'.repeat(300)}`;
  messages.insert({chat_id, type: 'SYSTEM', message: `https://a.example/${')'.repeat(30_000)}\n\n${table}`});
  const page = await openSignedIn();
  await leaveFirstChat(page);
  await page.getByText('大表').click();

  await expect(page.getByText('显示更多')).toBeAttached();
  await expect(page.getByText('https://a.example/', {exact: true})).toBeAttached();
  const drawn = () => page.locator('*').count();
  const atFirst = await drawn();
  expect(atFirst).toBeLessThan(5000);
  await page.getByText('显示更多').click();
  await expect.poll(drawn).toBeGreaterThan(atFirst + 1000);
});

test('a wide table keeps its rows level and its first column in place', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  const lastRow = Promise.withResolvers<void>();
  const piece = (v: string) => ({event: {type: 'f', v}});
  backend.scriptAnswer('any', {
    steps: [
      piece(`| 公司 | 产品 | 评级 |\n|--|--|--|\n| Alpha | ${'球阀与蝶阀，'.repeat(12)} | 优 |\n`),
      {until: lastRow.promise},
      piece(`| ${'Bayerische Ventiltechnik '.repeat(4)}| 水泵 | 良 |\n| Gamma | 法兰 | 差 |`),
    ],
  });
  await ask(page, '列表');
  await expect(page.getByText('Alpha')).toBeVisible();
  lastRow.resolve();
  const placeOf = async (text: string) => (await page.getByText(text, {exact: true}).boundingBox())!;
  await expect(button(page, '点赞')).toBeVisible();
  const before = await placeOf('Gamma');
  expect((await placeOf('法兰')).y).toBe(before.y);
  expect((await placeOf('优')).y).toBe((await placeOf('Alpha')).y);
  await expect(page.getByText('差', {exact: true})).not.toBeInViewport();
  await expect(button(page, '向左滚动表格')).toBeHidden();

  for (const side of ['right', 'bottom']) {
    await expect(page.getByText('Alpha')).toHaveCSS(`border-${side}-style`, 'solid');
  }

  const toRight = button(page, '向右滚动表格');
  await expect(async () => {
    await toRight.press('Enter', {timeout: 1000});
    await expect(toRight).toBeDisabled({timeout: 1000});
  }).toPass();
  await expect(toRight).toBeFocused();
  await expect(toRight).toHaveCSS('opacity', '0');
  await expect(page.getByText('差', {exact: true})).toBeInViewport();
  await expect(button(page, '向左滚动表格')).toBeVisible();
  expect(await placeOf('Gamma')).toEqual(before);
});

test('Arabic begins at the right in a cell of several lines, and in a picture', async ({
  openSignedIn,
  backend,
}) => {
  const {chats, messages, demoUser} = backend.state;
  const {id: chat_id} = chats.insert({user_id: demoUser.user_id, name: '阿语'});
  const table = `| 名 | 简介 |\n|--|--|\n| 甲 | **أول** ${'شركة متخصصة '.repeat(4)}**آخر** |\n| 乙 | *قصير* |`;
  messages.insert({chat_id, type: 'SYSTEM', message: `بند (1)\n\n${table}`});
  const page = await openSignedIn();
  await leaveFirstChat(page);
  await page.getByText('阿语').click();

  const placeOf = async (text: string) => (await page.getByText(text, {exact: true}).boundingBox())!;
  const [header, first, last] = [await placeOf('简介'), await placeOf('أول'), await placeOf('آخر')];
  expect(last.y).toBeGreaterThan(first.y);
  expect(last.x).toBeGreaterThan(header.x + 20);
  expect((await placeOf('قصير')).x).toBeCloseTo(header.x + 8, 0);

  // A canvas turns a bracket by the direction that it is set to.
  await page.evaluate(() => {
    const {prototype} = CanvasRenderingContext2D;
    const {fillText} = prototype;
    prototype.fillText = function (text, ...place) {
      if (text.includes('(')) document.body.dataset.bracket = this.direction;
      fillText.call(this, text, ...place);
    };
  });
  await button(page, '分享').click();
  await page.getByText('分享图片').click();
  await expect(page.locator('body')).toHaveAttribute('data-bracket', 'rtl');
});

test('an address that cannot be read gets the page', async ({site}) => {
  for (const path of ['/%E4', '/%00', '/index.html/x']) expect((await fetch(site + path)).status).toBe(200);
});

test('in a list, Arabic names begin beside their pictures', async ({openSignedIn, backend}) => {
  const {chats, files, demoUser} = backend.state;
  const {id: chat_id, user_id} = chats.insert({user_id: demoUser.user_id, name: 'شركة الخليج'});
  files.insert({user_id, chat_id, key: `${user_id}/1/a.md`, meta: {file_name: 'تقرير.md'}});
  const page = await openSignedIn();
  await leaveFirstChat(page);
  /** Where the letters themselves begin, not the box around them. */
  const startOf = (name: string) =>
    page
      .getByText(name, {exact: true})
      .filter({visible: true})
      .evaluate(text => {
        const letters = document.createRange();
        letters.selectNodeContents(text);
        return letters.getBoundingClientRect().left;
      });
  expect(await startOf('شركة الخليج')).toBeLessThan(100);
  await page.getByRole('tab', {name: '文件'}).click();
  await expect(page.getByText('تقرير.md')).toBeVisible();
  expect(await startOf('تقرير.md')).toBeLessThan(100);
});
