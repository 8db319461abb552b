import {newRoutes} from '../http.ts';
import {refuse} from '../refusal.ts';
import type {Services} from '../services.ts';
import {daysAgo} from '../time.ts';

const WECHAT_NAME = '微信用户';
const WECHAT_USER_ID = '3f6d2c18-7b0e-4a95-8c21-9e5b7d1a4f60';

/** The hosted service behind "微信登录": everybody who comes here is the same WeChat user. */
export function signInServiceRoutes({state}: Services) {
  const routes = newRoutes();

  routes.get('/authorize', c => {
    const target = URL.parse(c.req.query('redirect_to') ?? '');
    // The address gets a session: it must be a page of this machine.
    if (target?.hostname !== new URL(c.req.url).hostname) return refuse(400, '回跳地址无效');
    const holder = state.users.find(user => user.wechat_user_id === WECHAT_USER_ID);
    const {access_token, refresh_token, expires_at} = state.openSession(holder?.user_id ?? WECHAT_USER_ID);
    target.hash = new URLSearchParams({
      access_token,
      refresh_token,
      expires_at: String(expires_at),
    }).toString();
    return c.redirect(target.href);
  });

  routes.get('/user', c => {
    const token = c.req.header('Authorization')?.replace(/^Bearer /, '') ?? '';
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
      identities: [{provider: 'wechat', identity_data: names}],
      user_metadata: names,
      app_metadata: {provider: 'wechat'},
    });
  });

  return routes;
}
