import {html} from 'hono/html';
import {daysAgo} from '../data/time.ts';
import {DEMO_USER_ID} from '../demo/seed.ts';
import {bearerToken, newRoutes, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const WECHAT_NAME = '微信用户';

/** The two people whose phone may scan the code: the demonstration's seller, and one who has no account yet. */
const WECHAT_USERS: Readonly<Record<string, string>> = {
  known: DEMO_USER_ID,
  unknown: '3f6d2c18-7b0e-4a95-8c21-9e5b7d1a4f60',
};

/** The address gets a session: it must be a page of this machine. */
function returnAddressOf(c: Call): URL {
  const target = URL.parse(c.req.query('redirect_to') ?? '');
  return target?.hostname === new URL(c.req.url).hostname ? target : refuse(400, '回跳地址无效');
}

const consentPage = (returnAddress: URL) =>
  html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <link rel="icon" href="data:," />
      <title>微信登录</title>
      <style>
        body {
          display: grid;
          place-items: center;
          min-height: 100vh;
          margin: 0;
          background: #f5f6f7;
          font:
            15px/1.6 system-ui,
            sans-serif;
          color: #191919;
        }
        form {
          display: grid;
          gap: 12px;
          width: 280px;
          padding: 36px;
          border-radius: 16px;
          background: #fff;
          text-align: center;
        }
        h1 {
          margin: 0;
          font-size: 20px;
        }
        p {
          margin: 0 0 12px;
          color: #888;
        }
        button {
          height: 44px;
          border: 0;
          border-radius: 8px;
          background: #07c160;
          color: #fff;
          font: inherit;
          cursor: pointer;
        }
        button:last-child {
          background: #f2f2f2;
          color: inherit;
        }
      </style>
      <form action="consent">
        <h1>微信登录</h1>
        <p>Tessaly 申请获取你的昵称和头像<br />（本地模拟，不连接微信）</p>
        <input type="hidden" name="redirect_to" value="${returnAddress.href}" />
        <button name="user" value="known">同意（已注册用户）</button>
        <button name="user" value="unknown">同意（新用户）</button>
        <button>拒绝</button>
      </form>
    </html>`;

/** The hosted service behind "微信登录". */
export function signInServiceRoutes({state}: Services) {
  const routes = newRoutes();

  routes.get('/authorize', c => c.html(consentPage(returnAddressOf(c))));

  routes.get('/consent', c => {
    const target = returnAddressOf(c);
    const wechatId = WECHAT_USERS[c.req.query('user') ?? ''];
    if (typeof wechatId === 'string') {
      const holder = state.users.find(user => user.wechat_user_id === wechatId);
      const {access_token, refresh_token, expires_at} = state.openSession(holder?.user_id ?? wechatId);
      target.hash = String(
        new URLSearchParams({access_token, refresh_token, expires_at: String(expires_at)}),
      );
    } else target.hash = 'error=access_denied';
    return c.redirect(target.href);
  });

  routes.get('/user', c => {
    const token = bearerToken(c);
    const session = state.sessions.get(token) ?? refuse(401, '登录状态已失效，请重新登录');
    const user = state.userByUuid(session.user_id);
    const names = {
      name: WECHAT_NAME,
      full_name: WECHAT_NAME,
      user_name: WECHAT_NAME,
      preferred_username: WECHAT_NAME,
    };
    return c.json({
      id: session.user_id,
      email: user?.email ?? '',
      created_at: user?.created_at ?? daysAgo(0),
      identities: [
        ...(user ? [{provider: user.phone ? 'phone' : 'email'}] : []),
        ...(!user || user.wechat_user_id ? [{provider: 'wechat', identity_data: names}] : []),
      ],
      user_metadata: names,
      app_metadata: {provider: 'wechat'},
    });
  });

  return routes;
}
