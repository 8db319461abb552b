import type {LedgerEntry, Membership, Organization} from '../data/rows.ts';
import {newestFirst} from '../data/table.ts';
import {serverTime} from '../data/time.ts';
import {xlsx, XLSX} from '../documents/xlsx.ts';
import {invitedUser, occupiesSeat, superAdminOf} from '../rules/organizations.ts';
import {entriesOf, spentThisMonth} from '../rules/points.ts';
import {filledText, flag, nullable, number, object, oneOf, optional, text} from '../web/fields.ts';
import {attachment, bytesBody, idParam, listPage, newRoutes, readBody, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const MONTHS_IN_TREND = 6;

const OPERATION_TITLES: Record<number, string> = {
  1: 'AI 对话',
  2: '潜客挖掘',
  3: '背调报告',
  4: '解锁联系人',
  30: '会员积分',
  33: '活动赠送',
  36: '异常返还',
  41: '积分充值',
};

/** "2026-01" and the months before it, oldest first. */
function lastMonths(count: number): string[] {
  const now = new Date();
  return Array.from({length: count}, (_, at) =>
    new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - (count - 1 - at), 1))
      .toISOString()
      .slice(0, 7),
  );
}

export function organizationRoutes({state, guards}: Services) {
  const routes = newRoutes();

  const members = (organization: Organization) =>
    state.memberships.filter(row => row.org_id === organization.id);

  function organizationOf(c: Call): {organization: Organization; own: Membership | undefined} {
    const organization = state.organizations.get(idParam(c, 'orgId'));
    const own = state.memberships.find(
      row => row.org_id === organization?.id && row.user_id === c.var.user.user_id,
    );
    const mayLook = own || c.var.user.platform.can_view;
    return organization && mayLook ? {organization, own} : refuse(404, '组织不存在');
  }

  function joined(c: Call): {organization: Organization; own: Membership} {
    const {organization, own} = organizationOf(c);
    const isMember = own?.status === 'active' && organization.is_active;
    return isMember ? {organization, own} : refuse(403, '仅组织成员可以查看');
  }

  function administered(c: Call): {organization: Organization; own: Membership} {
    const standing = joined(c);
    return standing.own.user_role === 'member' ? refuse(403, '仅组织管理员可以操作') : standing;
  }

  function memberOf(c: Call, organization: Organization, userId = c.req.param('userId')): Membership {
    return members(organization).find(row => row.user_id === userId) ?? refuse(404, '成员不存在');
  }

  const quota = (row: Membership) => ({
    quota_enabled: row.quota_enabled,
    quota_points: row.quota_points,
    month_used_points: spentThisMonth(entriesOf(state, row)),
  });

  function showMember(row: Membership) {
    const user = state.userByUuid(row.user_id);
    return {
      user_id: row.user_id,
      nickname: user?.nickname ?? '',
      username: user?.username ?? '',
      email: user?.email ?? '',
      phone: user?.phone ?? '',
      user_role: row.user_role,
      status: row.status,
      created_at: row.joined_at ?? row.created_at,
      quota: quota(row),
    };
  }

  routes.get('/organization/:orgId', guards.signedIn, c => {
    const {id, name} = organizationOf(c).organization;
    return c.json({id, name});
  });

  routes.post('/organization/:orgId/user', guards.signedIn, async c => {
    const {organization} = administered(c);
    const {email, phone, user_role} = await readBody(
      c,
      object({email: optional(text), phone: optional(text), user_role: optional(oneOf('member', 'admin'))}),
    );
    const {seat_limit} = organization;
    if (seat_limit !== null && members(organization).filter(occupiesSeat).length >= seat_limit) {
      refuse(409, '席位已满，请联系客服增加席位');
    }
    const user = invitedUser(state, email, phone);
    const old = state.memberships.find(row => row.user_id === user.user_id);
    if (old && occupiesSeat(old)) {
      refuse(409, old.org_id === organization.id ? '该用户已在组织中' : '该用户已加入其他组织');
    }
    if (old) state.memberships.delete(old.id);
    const membership = state.memberships.insert({
      org_id: organization.id,
      user_id: user.user_id,
      user_role: user_role ?? 'member',
      status: 'pending',
    });
    return c.json({id: membership.id}, 201);
  });

  routes.post('/organization/:orgId/user/invitation', guards.signedIn, async c => {
    const {own} = organizationOf(c);
    const {action} = await readBody(c, object({action: oneOf('accept', 'reject')}));
    if (own?.status !== 'pending') return refuse(409, '邀请已失效');
    if (action === 'accept') Object.assign(own, {status: 'active', joined_at: serverTime()});
    else own.status = 'rejected';
    return c.json({id: own.id});
  });

  routes.get('/organization/:orgId/users', guards.signedIn, c => {
    // Every member's app reads the list as it starts.
    const {organization} = joined(c);
    const {keyword = '', user_role, status} = c.req.query();
    const rows = members(organization)
      .map(showMember)
      .filter(
        row =>
          (!user_role || row.user_role === user_role) &&
          (!status || row.status === status) &&
          [row.nickname, row.username, row.email, row.phone].some(value =>
            value.toLowerCase().includes(keyword.trim().toLowerCase()),
          ),
      );
    const {rows: items, paging} = listPage(c, rows, 20, row => row);
    return c.json({items, ...paging});
  });

  routes.get('/organization/:orgId/user/:userId', guards.signedIn, c => {
    const {organization, own} = organizationOf(c);
    if (own?.user_id !== c.req.param('userId')) administered(c);
    const membership = memberOf(c, organization);
    return c.json({...showMember(membership), organization_user_id: membership.id});
  });

  routes.delete('/organization/:orgId/user/:userId', guards.signedIn, c => {
    const {organization, own} = administered(c);
    const membership = memberOf(c, organization);
    if (membership.user_role === 'super_admin') refuse(403, '不能移除超级管理员');
    if (membership.user_role === 'admin' && own.user_role !== 'super_admin') refuse(403, '没有权限');
    state.memberships.delete(membership.id);
    return c.json({id: membership.id});
  });

  routes.patch('/organization/:orgId/user/:userId/quota', guards.signedIn, async c => {
    const {organization} = administered(c);
    const membership = memberOf(c, organization);
    const limit = await readBody(c, object({quota_enabled: flag, quota_points: nullable(number)}));
    if (limit.quota_enabled && !(limit.quota_points !== null && limit.quota_points >= 0)) {
      refuse(400, '请输入有效的额度');
    }
    Object.assign(membership, limit);
    return c.json(quota(membership));
  });

  routes.post('/organization/:orgId/transfer-super-admin', guards.signedIn, async c => {
    const {organization, own} = administered(c);
    if (own.user_role !== 'super_admin') refuse(403, '仅超级管理员可以转让');
    const {new_super_admin_user_id} = await readBody(c, object({new_super_admin_user_id: filledText}));
    const successor = memberOf(c, organization, new_super_admin_user_id);
    const heir = state.userByUuid(successor.user_id);
    if (successor === own || successor.status !== 'active' || !heir) return refuse(409, '该成员不能接任');
    // The organisation's points and membership stay with whoever leads it.
    const {available_points, member_type, member_expire_at} = c.var.user;
    Object.assign(c.var.user, {available_points: heir.available_points, member_type: 0});
    Object.assign(heir, {available_points, member_type, member_expire_at});
    own.user_role = 'member';
    successor.user_role = 'super_admin';
    return c.json({new_super_admin_user_id});
  });

  routes.get('/organization/:orgId/points', guards.signedIn, c => {
    const {organization} = administered(c);
    return c.json({
      account_id: superAdminOf(state, organization.id)?.id ?? 0,
      seat_used: members(organization).filter(occupiesSeat).length,
      seat_limit: organization.seat_limit,
    });
  });

  const ledgerOf = (organization: Organization) =>
    members(organization).flatMap(row => entriesOf(state, row));

  routes.get('/organization/:orgId/points/analytics', guards.signedIn, c => {
    const {organization} = administered(c);
    const entries = ledgerOf(organization);
    const months = lastMonths(MONTHS_IN_TREND).map(month => {
      const changes = entries.filter(row => row.created_at.startsWith(month)).map(row => row.total_points);
      return {
        month,
        consumed_points: -changes.filter(points => points < 0).reduce((sum, points) => sum + points, 0),
        credited_points: changes.filter(points => points > 0).reduce((sum, points) => sum + points, 0),
      };
    });
    const available_points = superAdminOf(state, organization.id)?.available_points ?? 0;
    const month_consumed_points = months.at(-1)?.consumed_points ?? 0;
    const perDay = month_consumed_points / new Date().getUTCDate();
    return c.json({
      balance: {
        available_points,
        month_consumed_points,
        estimated_available_days: perDay > 0 ? Math.floor(available_points / perDay) : null,
      },
      trend: {months},
    });
  });

  function wantedEntries(c: Call): LedgerEntry[] {
    const {organization} = administered(c);
    const {user_id, biz_type} = c.req.query();
    return ledgerOf(organization)
      .filter(
        row => (!user_id || row.user_id === user_id) && (!biz_type || row.biz_type === Number(biz_type)),
      )
      .toSorted(newestFirst('created_at'));
  }

  function showEntry(entry: LedgerEntry) {
    const user = state.userByUuid(entry.user_id);
    return {
      id: entry.id,
      flow_no: entry.flow_no,
      created_at: entry.created_at,
      points_change: entry.total_points,
      member: {nickname: user?.nickname ?? '', email: user?.email ?? ''},
      operation_type: {
        biz_type: entry.biz_type,
        title: OPERATION_TITLES[entry.biz_type] ?? entry.title,
      },
      detail: {
        title: entry.title,
        chat_id: entry.chat_id,
        chat_name: entry.chat_name,
        item_count: entry.item_count,
      },
    };
  }

  routes.get('/organization/:orgId/points/details', guards.signedIn, c => {
    const {rows: items, paging} = listPage(c, wantedEntries(c), 20, showEntry);
    return c.json({items, ...paging});
  });

  routes.get('/organization/:orgId/points/details/export', guards.direct, c => {
    const rows = wantedEntries(c).map(entry => {
      const shown = showEntry(entry);
      return [
        shown.created_at.slice(0, 19).replace('T', ' '),
        shown.flow_no,
        shown.member.nickname,
        shown.operation_type.title,
        shown.detail.chat_name || shown.detail.title,
        shown.points_change,
      ];
    });
    const head = ['时间（UTC）', '流水号', '成员', '类型', '详情', '小鱼干变动'];
    return c.body(bytesBody(xlsx('小鱼干明细', [head, ...rows])), 200, attachment('小鱼干明细.xlsx', XLSX));
  });

  return routes;
}
