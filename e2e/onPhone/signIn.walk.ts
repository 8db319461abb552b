import {expect, signIn, test} from '../phone.ts';
import {turnTo} from '../steps.ts';

test('greets who is not signed in, and asks the backend for nobody', async ({page, backend}) => {
  await page.goto('/');
  await expect(page.getByRole('button', {name: '手机号登录'})).toBeVisible();
  await expect(page.getByText('已阅读并同意 Tessaly 的 用户协议 和 隐私政策')).toBeVisible();
  await expect(page.getByText('Hi，我是Tessaly')).toBeVisible();
  await expect(page.getByText('你的外贸获客专家')).toBeVisible();
  expect(backend.requestsTo('GET /user-info/:id')).toEqual([]);
});

test('signs in with an e-mail code as soon as the sixth digit is there', async ({page, backend}) => {
  backend.state.demoUser.email = 'a@b.co';
  await page.goto('/');
  await page.getByRole('button', {name: '邮箱登录'}).click();
  await page.getByPlaceholder('请输入邮箱地址').fill('a@b.co');
  const next = page.getByRole('button', {name: '下一步'});
  await expect(next).toBeDisabled();
  await page.getByRole('checkbox').press('Space');
  await next.click();

  await expect(page.getByText('验证码已发送至')).toBeVisible();
  await expect(page.getByText('a@b.co')).toBeVisible();
  await expect(page.getByText(/^重新发送 5\ds$/)).toBeVisible();
  const [request] = backend.requestsTo('POST /auth/otp');
  expect(request?.body).toEqual({type: 'email', email: 'a@b.co'});
  expect(request?.headers.authorization).toBeUndefined();

  await page.keyboard.type('12x3456');
  const signedIn = await backend.waitForRequest('POST /auth/login-otp', {since: 0});
  expect(signedIn.body).toEqual({type: 'email', email: 'a@b.co', token: '123456'});
  await expect(page.getByText('新对话')).toBeVisible();
  await expect(page.getByRole('tab')).toHaveCount(0);
});

test('shows every wait and every refusal, and keeps what was typed', async ({page, backend}) => {
  await page.goto('/');
  await page.getByRole('button', {name: '手机号登录'}).click();
  await page.getByRole('checkbox').click();
  const field = page.getByPlaceholder('请输入手机号');
  await field.fill('12800000000');
  await page.getByRole('button', {name: '下一步'}).click();
  await expect(page.getByText('请输入有效的手机号码')).toBeVisible();
  expect(backend.requestsTo('POST /auth/otp')).toEqual([]);

  const hold = backend.hold('POST /auth/otp');
  await field.fill('13800138000');
  await page.getByRole('button', {name: '下一步'}).click();
  await hold.arrived;
  await expect(page.getByRole('button', {name: '发送中...'})).toBeDisabled();
  hold.release();
  await expect(page.getByText('+86 13800138000')).toBeVisible();

  const refusal = backend.fail('POST /auth/login-otp', {status: 400, json: {error: '验证码错误'}});
  await page.keyboard.type('123456');
  await expect(page.getByText('验证码错误')).toBeVisible();
  await page.keyboard.press('Backspace');
  await page.keyboard.type('9');
  const sentCodes = () =>
    backend.requestsTo('POST /auth/login-otp').map(({body}) => (body as {token: string}).token);
  await expect.poll(sentCodes).toEqual(['123456', '123459']);
  await expect(page.getByText('验证码错误')).toBeVisible();
  await page.keyboard.type('7');
  await expect(page.getByText('验证码错误')).toBeHidden();
  await page.keyboard.type('77777');
  await expect.poll(sentCodes).toEqual(['123456', '123459', '777777']);
  refusal.remove();
  // Left and touched again, the code is chosen as a whole, and the next digit begins a new one.
  await page.mouse.click(195, 600);
  const code = page.getByRole('textbox', {name: '验证码'});
  await code.click();
  await expect
    .poll(() => code.evaluate((field: HTMLInputElement) => field.value.slice(field.selectionStart!)))
    .toBe('777777');
  await page.keyboard.type('654321');
  await expect(page.getByText('新对话')).toBeVisible();
});

test('binds a number inside the chats and keeps the session', async ({page, backend}) => {
  const user = backend.state.demoUser;
  user.email = 'a@b.co';
  user.phone = '';
  await page.goto('/');
  await page.getByRole('button', {name: '邮箱登录'}).click();
  await page.getByPlaceholder('请输入邮箱地址').fill('a@b.co');
  await page.getByRole('checkbox').click();
  await page.getByRole('button', {name: '下一步'}).click();
  await expect(page.getByText('验证码已发送至')).toBeVisible();
  await page.keyboard.type('123456');

  await expect(page.getByText('账号升级通知')).toBeVisible();
  const token = backend.requestsTo('GET /user-info/:id').at(-1)?.headers.authorization;
  await page.getByRole('button', {name: '绑定手机号'}).click();
  await expect(page.getByRole('heading', {name: '输入手机号'})).toBeVisible();
  await expect(page.getByRole('checkbox')).toHaveCount(0);
  await expect(page.getByPlaceholder('请输入手机号')).toBeFocused();
  await page.keyboard.type('13912345678');
  await page.keyboard.press('Enter');
  await expect(page.getByText('+86 13912345678')).toBeVisible();
  const since = backend.requests.length;
  await page.keyboard.type('123456');

  await expect(page.getByRole('tab', {name: '对话'})).toBeVisible();
  const binding = await backend.waitForRequest('PATCH /auth/bind-account', {since});
  expect(binding.body).toEqual({type: 'phone', phone: '+8613912345678', otp: '123456'});
  const reload = await backend.waitForRequest('GET /user-info/:id', {since});
  expect(reload.headers.authorization).toBe(token);
});

test('opens on the chats without a network, and says why', async ({page, backend}) => {
  await signIn(page);
  await expect(page.getByText('新对话')).toBeVisible();
  backend.fail('GET /*', {dropConnection: true});
  await page.reload();
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible();
  await expect(page.getByText('新对话')).toBeVisible();
  // Nobody is told that there is nothing left while that is unknown.
  await expect(page.getByRole('button', {name: '剩余小鱼干 未知'})).toBeVisible();
});

test('goes along when another tab signs in and out', async ({page}) => {
  await page.goto('/');
  await page.getByRole('button', {name: '邮箱登录'}).click();
  const otherTab = await page.context().newPage();
  await signIn(otherTab);
  await expect(page.getByText('新对话')).toBeVisible();

  await otherTab.getByRole('button', {name: '返回'}).click();
  await otherTab.getByRole('tab', {name: '我的'}).click();
  await otherTab.getByText('登出').click();
  await otherTab.getByText('确认', {exact: true}).click();
  await expect(page.getByRole('button', {name: '手机号登录'})).toBeVisible();
  await turnTo(page);
  await expect(page.getByText('您已在其他页面退出登录')).toBeVisible();
});
