import type {MiddlewareHandler} from 'hono';
import type {User} from '../data/rows.ts';
import {DAY, serverTime} from '../data/time.ts';
import {activeMembership, invitedUser, occupiesSeat, superAdminOf} from '../rules/organizations.ts';
import {bookPoints} from '../rules/points.ts';
import {filledText, nullable, number, object, oneOf, optional, text} from '../web/fields.ts';
import {idParam, newRoutes, readBody, type Env} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const gift = {
  points: number,
  points_type: oneOf('permanent', 'expirable'),
  gift_biz_type: oneOf(33, 41, 36, 30),
  expire_days: optional(number),
};

const GIFT_TITLES = {33: '活动赠送', 41: '积分充值', 36: '异常返还', 30: '会员积分'};

interface Gift {
  points: number;
  points_type: 'permanent' | 'expirable';
  gift_biz_type: keyof typeof GIFT_TITLES;
  expire_days?: number;
}

/** The operations of the platform's own staff. */
export function administrationRoutes({state, guards}: Services) {
  const routes = newRoutes();

  const staffOnly: MiddlewareHandler<Env> = async (c, next) => {
    const {is_platform_admin, can_edit} = c.var.user.platform;
    if (!is_platform_admin || !can_edit) refuse(403, '没有权限');
    await next();
  };

  function give(user: User, {points, points_type, gift_biz_type, expire_days}: Gift, remark?: string) {
    if (!(points > 0)) refuse(400, '积分必须大于 0');
    if (points_type === 'expirable' && !(expire_days && expire_days > 0)) refuse(400, '请填写有效天数');
    const title = GIFT_TITLES[gift_biz_type];
    const expire_at = expire_days && serverTime(Date.now() + expire_days * DAY);
    return bookPoints(state, user, remark || title, [{title, points}], {
      biz_type: gift_biz_type,
      ...(points_type === 'expirable' && expire_at && {expire_at}),
    });
  }

  routes.post('/organization', guards.signedIn, staffOnly, async c => {
    const {name, email, phone, seat_limit} = await readBody(
      c,
      object({
        name: filledText,
        email: optional(text),
        phone: optional(text),
        seat_limit: optional(nullable(number)),
      }),
    );
    const leader = invitedUser(state, email, phone);
    if (activeMembership(state, leader.user_id)) refuse(409, '该用户已加入其他组织');
    const organization = state.organizations.insert({name, seat_limit: seat_limit ?? null});
    state.memberships.deleteWhere(row => row.user_id === leader.user_id);
    state.memberships.insert({org_id: organization.id, user_id: leader.user_id, user_role: 'super_admin'});
    return c.json({id: organization.id, name}, 201);
  });

  routes.post('/organization/:orgId/deactivate', guards.signedIn, staffOnly, c => {
    const organization = state.organizations.get(idParam(c, 'orgId')) ?? refuse(404, '组织不存在');
    organization.is_active = false;
    for (const row of state.memberships.filter(({org_id}) => org_id === organization.id)) {
      if (occupiesSeat(row)) row.status = 'inactive';
    }
    return c.json({id: organization.id, is_active: false});
  });

  routes.post('/points/enterprise-gift', guards.signedIn, staffOnly, async c => {
    const {organization_id, remark, ...given} = await readBody(
      c,
      object({...gift, organization_id: number, remark: optional(text)}),
    );
    const user = superAdminOf(state, organization_id) ?? refuse(404, '组织不存在');
    return c.json({flow_no: give(user, given, remark).flow_no, points: given.points});
  });

  routes.post('/points/campaign-activity-gift', guards.signedIn, staffOnly, async c => {
    const {target_user_id, ...given} = await readBody(c, object({...gift, target_user_id: filledText}));
    const user = state.userByUuid(target_user_id) ?? refuse(404, '用户不存在');
    return c.json({flow_no: give(user, given).flow_no, points: given.points});
  });

  return routes;
}
