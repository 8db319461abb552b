import type {UserInfo} from '../data/records.ts';
import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {checkCode} from '../rules/codes.ts';
import {filledText, flag, object, optional, text} from '../web/fields.ts';
import {newRoutes, ownUser, readBody, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

function showUser(state: State, user: User): UserInfo {
  const {id, user_id, nickname, username, email, phone, avatar, created_at, first_accessed} = user;
  const info = {id, user_id, nickname, username, email, phone, avatar, created_at, first_accessed};
  const membership = state.memberships.find(row => row.user_id === user_id);
  const organization = membership && state.organizations.get(membership.org_id);
  if (!organization) return info;
  return {
    ...info,
    org_id: organization.id,
    org_name: organization.name,
    org_role: membership.user_role,
    user_role: membership.user_role,
    org_status: organization.is_active ? membership.status : 'inactive',
  };
}

export function accountRoutes({state, guards}: Services) {
  const routes = newRoutes();

  /** Platform administrators open other users' records too. */
  function readableUser(c: Call): User {
    const user = state.userByUuid(c.req.param('userId') ?? '');
    if (!user || (user !== c.var.user && !c.var.user.platform.can_view)) return refuse(404, '用户不存在');
    return user;
  }

  routes.get('/user-info/:userId', guards.signedIn, c => c.json(showUser(state, readableUser(c))));

  routes.patch('/user-info/:userId', guards.signedIn, async c => {
    const user = ownUser(c);
    const changes = await readBody(
      c,
      object({first_accessed: optional(flag), avatar: optional(text), nickname: optional(text)}),
    );
    user.first_accessed = changes.first_accessed ?? user.first_accessed;
    user.avatar = changes.avatar ?? user.avatar;
    user.nickname = changes.nickname ?? user.nickname;
    return c.json(showUser(state, user));
  });

  routes.post('/user-info/:userId/unbind-email', guards.signedIn, async c => {
    const user = ownUser(c);
    const {email, otp} = await readBody(c, object({email: filledText, otp: text}));
    if (!user.email || email.toLowerCase() !== user.email) refuse(400, '邮箱与当前绑定的不一致');
    if (!user.phone) refuse(400, '请先绑定手机号');
    checkCode(state, user.email, otp);
    user.email = '';
    return c.json({message: '解绑成功'});
  });

  return routes;
}
