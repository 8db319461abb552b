import type {Page} from '@playwright/test';
import jsQR from 'jsqr';
import {DAY, serverTime} from '../../backend/data/time.ts';
import {NEWCOMER_PHONE} from '../../backend/demo/newcomer.ts';
import type {BackendControls, SeenRequest} from '../../backend/server.ts';
import {turnBackAfter} from '../elsewhere.ts';
import {turnTo} from '../steps.ts';
import {expect, IN_THE_HAND, NARROW, test, WIDE} from '../web.ts';

const CONTRACT = 'POST /recharge/subscriptions/wechat/contract-order';
const MEMBERSHIP = 'POST /recharge/member/subscribe/pay';
const POINTS = 'POST /recharge/package/pay';
const STATUS = 'GET /recharge/status';
const REWARD = 'POST /invitation-code/activate-reward';
const ACCOUNT = 'GET /users/:id/points';

const newcomer = ({state}: BackendControls) => state.users.find(({phone}) => phone.endsWith(NEWCOMER_PHONE))!;
const lastOrder = ({state}: BackendControls) => state.orders.filter(() => true).at(-1)!;
const button = (page: Page, name: string) => page.getByRole('button', {name});

/** Reads the code from the pixels on screen, as a phone would. */
async function scanCode(page: Page) {
  const picture = await page.getByRole('img', {name: '支付二维码'}).screenshot({animations: 'disabled'});
  const {pixels, width, height} = await page.evaluate(async base64 => {
    const image = await createImageBitmap(await (await fetch(`data:image/png;base64,${base64}`)).blob());
    const canvas = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
    canvas.drawImage(image, 0, 0);
    const {data, width, height} = canvas.getImageData(0, 0, image.width, image.height);
    return {pixels: [...data], width, height};
  }, picture.toString('base64'));
  return jsQR(Uint8ClampedArray.from(pixels), width, height)?.data;
}

/** Lets the next questions for orders' status come, with this answer; the other orders are open. */
async function poll(page: Page, backend: BackendControls, status: string, {bizOrderNo} = lastOrder(backend)) {
  const isIt = (request: SeenRequest) =>
    request.path === '/recharge/status' && request.query.order_no === bizOrderNo;
  backend.reply(STATUS, {json: {data: {status: 'pending'}}});
  backend.reply(isIt, {json: {data: {status}}});
  const asked = backend.waitForRequest(isIt);
  await page.clock.runFor(3000);
  await asked;
}

async function expectNoPolling(page: Page, backend: BackendControls) {
  // Arrives behind all that is on its way.
  const followRequests = () =>
    page.evaluate(async () => void (await fetch('http://localhost:5002/web/ping')));
  await followRequests();
  const asked = backend.requestsTo(STATUS).length;
  await page.clock.runFor(10_000);
  await followRequests();
  expect(backend.requestsTo(STATUS)).toHaveLength(asked);
}

test.describe('in the browser of a phone', () => {
  test.use(IN_THE_HAND);
  test.beforeEach(({page}) => page.clock.install());

  test('a monthly contract: one consent, one order, its own code, and the account read anew', async ({
    backend,
    openSignedIn,
  }) => {
    const page = await openSignedIn('/credit-modal?isMobile=true', newcomer(backend).user_id);
    await expect(page.getByText('减 ¥427')).toBeVisible();
    await expect(page.getByText('会员中心')).toBeHidden();
    await page.setViewportSize({width: 360, height: 640});
    await expect(button(page, '立即抢购')).toBeInViewport({ratio: 1});
    await button(page, '向右查看套餐').click();
    await expect(page.getByRole('radio', {name: '会员基础版'})).toBeInViewport({ratio: 1});
    await page.getByRole('radio', {name: '会员基础版'}).click();
    await button(page, '立即抢购 ¥ 38.00').click();
    await expect(page.getByText('扫码支付 38 元')).toBeVisible();
    await expect(page.getByText('支付宝')).toBeHidden();
    expect(backend.bodiesTo(CONTRACT)).toEqual([]);

    await button(page, '同意并支付').click();
    await expect(page.getByText('请使用微信扫码完成支付')).toBeVisible();
    expect(await scanCode(page)).toBe(lastOrder(backend).payBody);
    expect(backend.bodiesTo(CONTRACT)).toEqual([{member_key: 'basic_monthly_discount'}]);

    await poll(page, backend, 'pending');
    const ledger = backend.waitForRequest('GET /users/:id/points/flows');
    await poll(page, backend, 'success');
    await ledger;
    await expect(page.getByText('扫码支付')).toBeHidden();
    await expectNoPolling(page, backend);
  });

  test('a code never stands for another plan or another way of paying', async ({backend, openSignedIn}) => {
    // However long it takes here, no payment changes the membership meanwhile.
    backend.reply(ACCOUNT, {json: {data: {account: {member_type: 0}}}});
    const page = await openSignedIn('/credit-modal', newcomer(backend).user_id);
    await page.getByRole('tab', {name: '单月购买'}).click();
    const first = backend.hold(({body}) => JSON.stringify(body ?? '').includes('premium'));
    await button(page, '立即抢购 ¥ 699.00').click();
    await button(page, '同意并支付').click();
    await first.arrived;
    await expect(page.getByRole('radio', {name: '微信支付'})).toBeDisabled();
    await page.getByRole('dialog').getByRole('button', {name: '关闭'}).click();

    await page.getByRole('radio', {name: '会员标准版'}).click();
    await button(page, '立即体验 ¥ 299.00').click();
    await expect(page.getByText('请使用支付宝扫码完成支付')).toBeVisible();
    const standard = lastOrder(backend);
    first.release();
    await poll(page, backend, 'pending', standard);
    expect(await scanCode(page)).toBe(standard.payBody);

    await page.getByRole('radio', {name: '微信支付'}).click();
    await expect(page.getByText('请使用微信扫码完成支付')).toBeVisible();
    await page.getByRole('radio', {name: '微信支付'}).click();
    await poll(page, backend, 'pending');
    expect(backend.bodiesTo(MEMBERSHIP).slice(1)).toEqual([
      {member_key: 'standard_single_month', pay_type: 'alipay'},
      {member_key: 'standard_single_month', pay_type: 'wechat'},
    ]);

    // The first code was scanned all the same, and is paid when its dialog has gone.
    await page.getByRole('dialog').getByRole('button', {name: '关闭'}).click();
    const reload = backend.waitForRequest(ACCOUNT);
    await poll(page, backend, 'success', standard);
    await reload;
    // Nothing has reached the account.
    await expect(page.getByText('支付成功，会员稍后开通')).toBeVisible();
    // The other one is followed for a while, and again when the user comes back.
    backend.reply(STATUS, {json: {data: {status: 'pending'}}});
    // With the last of its growing pauses.
    await page.clock.runFor(640_000);
    await expectNoPolling(page, backend);
    const again = backend.waitForRequest(STATUS);
    await turnTo(page);
    expect((await again).query.order_no).toBe(lastOrder(backend).bizOrderNo);
  });

  test('points that are not paid keep their count, and a refusal gives its reason', async ({
    backend,
    openSignedIn,
  }) => {
    const page = await openSignedIn('/credit-modal', newcomer(backend).user_id);
    await page.getByRole('tab', {name: '加量包'}).click();
    await expect(page.getByText('¥ 9.9 /')).toBeVisible();
    for (let count = 1; count < 7; count++) await button(page, '增加份数').click();
    await button(page, '¥ 69.30 去支付').click();
    await button(page, '同意并支付').click();
    await expect(page.getByText('请使用支付宝扫码完成支付')).toBeVisible();
    expect(backend.bodiesTo(POINTS)).toEqual([{package_code: 'FIXED_100', pay_type: 'alipay', count: 7}]);
    await poll(page, backend, 'failed');
    await expect(page.getByText('支付失败，请稍后重试')).toBeVisible();

    backend.fail(POINTS, {status: 429, json: {error: '订单过多'}});
    await button(page, '¥ 69.30 去支付').click();
    await expect(page.getByText('订单过多')).toBeVisible();
  });

  test('closing the centre is a step back, not a further one', async ({backend, openSignedIn}) => {
    const page = await openSignedIn('/chat', newcomer(backend).user_id);
    await page.getByRole('button', {name: /剩余小鱼干/}).click();
    await page.getByText('会员中心').locator('..').getByRole('button', {name: '关闭'}).click();
    await expect(page).toHaveURL('/chat');
    await page.goForward();
    await expect(page).toHaveURL('/credit-modal');
  });

  test('a contract is ended only when the backend says so', async ({backend, openSignedIn}) => {
    const page = await openSignedIn('/credit-modal');
    await button(page, '订阅管理').click();
    await button(page, '取消订阅').click();
    backend.reply('POST /recharge/subscriptions/wechat/terminate', {
      json: {code: 500, message: '合约不存在'},
      times: 1,
    });
    await button(page, '确认取消').click();
    await expect(page.getByText('合约不存在')).toBeVisible();
    await button(page, '确认取消').click();
    await expect(page.getByText('成功取消自动续费')).toBeVisible();
    await expect(page.getByText('已结束')).toBeVisible();
    // Nor is a date or a sum named for what will not be taken.
    await expect(page.getByText(/^\d+元$/)).toBeHidden();
    await expect(button(page, '取消订阅')).toBeHidden();
  });
});

test('whoever comes back after the offer has ended sees the regular prices', async ({
  backend,
  openSignedIn,
}) => {
  const page = await openSignedIn('/credit-modal', newcomer(backend).user_id);
  await expect(button(page, '立即抢购 ¥ 38.0')).toBeVisible();
  await turnBackAfter(page, 2 * 86_400_000);
  await expect(button(page, '立即抢购 ¥ 84.0')).toBeVisible();
  await expect(page.getByText('会员畅享日常对话')).toBeVisible();
  await expect(page.getByText('3.9折起')).toBeHidden();
});

test('the offer can be closed in a low window too', async ({backend, openSignedIn, page}) => {
  await page.setViewportSize({width: 1024, height: 640});
  await openSignedIn('/chat', newcomer(backend).user_id);
  await expect(page.getByText('超低折扣专享优惠')).toBeInViewport({ratio: 1});
});

test('cards that do not fit open on the last, with the way back to the first', async ({
  openSignedIn,
  page,
}) => {
  await page.setViewportSize({width: 1200, height: 720});
  await openSignedIn('/credit-modal');
  await expect(page.getByText('会员高级版')).toBeInViewport();
  await page.setViewportSize({width: 1024, height: 720});
  await expect(page.getByText('会员高级版')).toBeInViewport({ratio: 1});
  await button(page, '向左查看套餐').click();
  await expect(page.getByText('限时会员体验')).toBeInViewport();
  await expect(button(page, '向右查看套餐')).toBeVisible();
});

for (const [from, to] of [
  [WIDE, NARROW],
  [NARROW, WIDE],
]) {
  test(`an invitation link rewards once in a window that goes from ${from!.width} to ${to!.width}`, async ({
    backend,
    openSignedIn,
    page,
  }) => {
    await page.setViewportSize(from!);
    const line = backend.hold(REWARD);
    await openSignedIn('/login?sId=HYVALV', newcomer(backend).user_id);
    await line.arrived;
    await page.setViewportSize(to!);
    await page.waitForTimeout(500);
    line.release();
    await expect(page.getByText('邀请码兑换成功')).toBeVisible();
    await expect(page).toHaveURL('/chat');
    expect(backend.bodiesTo(REWARD)).toEqual([{code: 'HYVALV'}]);
  });
}

test('an invitation link outlives its address, a server in trouble and a reload', async ({
  backend,
  openSignedIn,
  page,
}) => {
  await page.goto('/login?sId=HYVALV');
  await expect(page.getByText('好友邀请码 HYVALV 登录后自动使用（每个账号限一次）')).toBeVisible();
  await page.goto('/download');
  await expect(page.getByText('好友邀请码 HYVALV 已为您保留')).toBeVisible();
  // He has no number yet, and in the meantime a colleague signs in.
  const friend = newcomer(backend);
  const {phone} = friend;
  Object.assign(friend, {phone: '', email: 'friend@corp.example'});
  await openSignedIn('/chat', friend.user_id);
  await expect(page.getByText('账号升级通知')).toBeVisible();
  await openSignedIn('/chat');
  await expect(page.getByRole('listitem').first()).toBeVisible();
  expect(backend.requestsTo(REWARD)).toEqual([]);

  friend.phone = phone;
  const trouble = backend.fail(REWARD);
  await openSignedIn('/chat', friend.user_id);
  // Not before the app has looked whether it has worked all the same.
  await expect(page.getByText('服务暂时不可用')).toBeVisible({timeout: 20_000});
  trouble.remove();
  await page.reload();
  await expect(page.getByText('邀请码兑换成功')).toBeVisible();
  await expect(page).toHaveURL('/chat');
});

test('the till stays open in a window that is made narrow, and under the agreement', async ({
  backend,
  openSignedIn,
  page,
}) => {
  await openSignedIn('/chat?modal=credit', newcomer(backend).user_id);
  await page.getByRole('button', {name: '立即抢购 ¥ 38.0'}).click();
  const title = page.getByText('扫码支付 38 元');
  await page
    .getByRole('link', {name: /付费服务协议/})
    .last()
    .click();
  await expect(page.getByRole('heading', {name: '付费协议'})).toBeVisible();
  await button(page, '返回').click();
  await button(page, '同意并支付').click();
  await expect(page.getByText('请使用微信扫码完成支付')).toBeVisible();
  await page.setViewportSize(IN_THE_HAND.viewport);
  await expect(title).toBeVisible();
  await expect(page.getByText(/长按二维码保存图片/)).toBeVisible();
  // The dialog may still be on its way to its new place.
  await expect.poll(() => scanCode(page)).toBe(lastOrder(backend).payBody);
  expect(backend.bodiesTo(CONTRACT)).toHaveLength(1);
});

test('a member for whom his team provides is asked to buy nothing', async ({backend, openSignedIn}) => {
  const {user_id} = backend.state.memberships.find(({user_role}) => user_role === 'member')!;
  const user = backend.hold(({path}) => path.startsWith('/user-info'));
  const page = await openSignedIn('/credit-modal', user_id);
  const offers = page.getByText(/¥/).first();
  await expect(page.getByText('标准会员')).toBeVisible();
  // Long enough for the offers to be there.
  await page.waitForTimeout(500);
  await expect(offers).toBeHidden();
  user.release();
  await expect(page.getByText('会员和小鱼干由团队统一管理，需要更多请联系管理员')).toBeVisible();
  await expect(offers).toBeHidden();
});

test('a yearly plan is not sold beside a contract that runs on', async ({openSignedIn, page}) => {
  await openSignedIn('/credit-modal');
  await page.getByRole('tab', {name: '按年购买'}).click();
  await page
    .getByRole('button', {name: /立即(抢购|续费)/})
    .first()
    .click();
  await expect(page.getByText(/连续包月，下次扣款.*先在“订阅管理”中取消/)).toBeVisible();
  await page.getByRole('dialog').getByRole('button', {name: '订阅管理'}).click();
  await expect(button(page, '取消订阅')).toBeVisible();
  await expect(page.getByText('扫码支付')).toBeHidden();
});

test('whoever has signed is asked in every window to wait for his payment, and pays once', async ({
  backend,
  openSignedIn,
}) => {
  const user = newcomer(backend);
  const page = await openSignedIn('/credit-modal', user.user_id);
  const other = await page.context().newPage();
  await other.goto('/credit-modal');
  const buyElsewhere = button(other, '立即抢购 ¥ 38.0');
  await expect(buyElsewhere).toBeVisible();
  await button(page, '立即抢购 ¥ 38.0').click();
  await button(page, '同意并支付').click();
  await expect(page.getByText('请使用微信扫码完成支付')).toBeVisible();
  backend.reply(STATUS, {json: {data: {status: 'pending'}}});
  user.wechat_subscription!.status = 'SIGNED';
  for (const place of [page, other]) {
    if (place === other) await buyElsewhere.click();
    await expect(place.getByText('您的付款正在确认中，请稍候')).toBeVisible();
    await expect(place.getByText(/扫码支付|取消自动续费/)).toBeHidden();
  }
  Object.assign(user, {member_type: 4, member_expire_at: serverTime(Date.now() + 30 * DAY)});
  backend.reply(STATUS, {json: {data: {status: 'success'}}});
  for (const place of [page, other]) {
    await expect(place.getByText('支付成功，会员已开通')).toBeVisible();
    await expect(place.getByText('正在确认付款')).toBeHidden();
    await expect(button(place, '立即续费 ¥ 84.0')).toBeVisible();
  }
  expect(backend.bodiesTo(CONTRACT)).toHaveLength(1);
});

test.describe('in the hand', () => {
  test.use(IN_THE_HAND);

  test('a code of an earlier opening that is paid late takes the next one away', async ({
    backend,
    openSignedIn,
  }) => {
    const page = await openSignedIn('/credit-modal', newcomer(backend).user_id);
    backend.reply(STATUS, {json: {data: {status: 'pending'}}});
    await page.getByRole('tab', {name: '加量包'}).click();
    await button(page, '去支付').click();
    await button(page, '同意并支付').click();
    const code = page.getByRole('img', {name: '支付二维码'});
    await expect(code).toBeVisible();
    const {bizOrderNo} = lastOrder(backend);
    await page.getByRole('dialog').getByRole('button', {name: '关闭'}).click();
    await button(page, '去支付').click();
    await expect(code).toBeVisible();
    expect(lastOrder(backend).bizOrderNo).not.toBe(bizOrderNo);
    backend.reply(({query}) => query.order_no === bizOrderNo, {json: {data: {status: 'success'}}});
    await expect(page.getByText('支付成功，小鱼干稍后到账')).toBeVisible();
    await expect(code).toBeHidden();
  });
});
