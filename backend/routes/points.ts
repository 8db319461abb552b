import {randomBytes} from 'node:crypto';
import type {MemberPackage} from '../data/records.ts';
import type {LedgerEntry, User} from '../data/rows.ts';
import {newestFirst} from '../data/table.ts';
import {DAY, readServerTime, serverTime} from '../data/time.ts';
import {activeMembership} from '../rules/organizations.ts';
import {accountHolder, bookPoints, entriesOf, spentThisMonth} from '../rules/points.ts';
import {filledText, number, object, oneOf, text} from '../web/fields.ts';
import {idParam, listPage, newRoutes, ownUser, readBody, type Call} from '../web/http.ts';
import {refuse, Refusal} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const PAYMENT_TAKES_MS = 6000;
const INVITATION_REWARD = 100;
/** So that a failed payment can be tried. */
const MOST_PACKAGES_PAID = 10;
const MONTH = 30 * DAY;

const payType = oneOf('alipay', 'wechat');

/** Replies that carry their outcome in the body. */
const coded = (data: unknown, more: object = {}) => ({code: 200, message: '', data, ...more});

const showFlow = ({
  id,
  flow_no,
  title,
  created_at,
  total_points,
  expire_at,
  points_details,
}: LedgerEntry) => ({
  id,
  flow_no,
  title,
  created_at,
  total_points,
  expire_at,
  // The app heads them "积分扣除明细".
  points_details: total_points < 0 ? points_details : [],
});

export function pointsRoutes({state, guards}: Services) {
  const routes = newRoutes();

  routes.get('/users/:userId/points', guards.signedIn, c => {
    const user = ownUser(c);
    const holder = accountHolder(state, user);
    const membership = activeMembership(state, user.user_id);
    return c.json({
      data: {
        available_points: holder.available_points,
        month_used_points: spentThisMonth(
          membership ? entriesOf(state, membership) : state.ledger.group(user.user_id),
        ),
        quota: {
          quota_enabled: membership?.quota_enabled ?? false,
          quota_points: membership?.quota_points ?? null,
        },
        account: {
          member_type: holder.member_type,
          member_expired: holder.member_expire_at < serverTime(),
          member_expire_at: holder.member_expire_at,
          package_discount_expire_at: holder.package_discount_expire_at,
        },
        wechat_subscription: user.wechat_subscription,
      },
    });
  });

  routes.get('/users/:userId/points/flows', guards.signedIn, c => {
    const rows = state.ledger.group(ownUser(c).user_id).toSorted(newestFirst('created_at'));
    const {rows: items, paging} = listPage(c, rows, 100, showFlow);
    return c.json({data: {items}, ...paging});
  });

  routes.get('/recharge/packages', guards.signedIn, c => c.json({data: state.rechargePackages}));

  routes.get('/recharge/member/packages/purchasable', guards.signedIn, c =>
    c.json({data: {packages: state.memberPackages}}),
  );

  /**
   * Nobody pays here: an order is paid a few seconds after its code was shown, unless the user has asked for
   * another code by then. `deliver` hands over what was bought, or gives false for a payment that fails.
   */
  function order(c: Call, deliver: () => boolean | void) {
    const {user_id} = c.var.user;
    const bizOrderNo = `TS${Date.now()}${randomBytes(3).toString('hex').toUpperCase()}`;
    const payBody = `https://pay.example.com/order/${bizOrderNo}`;
    const placed = state.orders.insert({user_id, bizOrderNo, payBody});
    setTimeout(() => {
      const isReplaced = state.orders.find(row => row.user_id === user_id && row.id > placed.id);
      placed.status = isReplaced || deliver() === false ? 'failed' : 'success';
    }, PAYMENT_TAKES_MS).unref();
    return c.json({data: {payBody, bizOrderNo}});
  }

  function memberPackage(key: string): MemberPackage {
    return state.memberPackages.find(row => row.member_key === key) ?? refuse(404, '会员套餐不存在');
  }

  function startMembership(user: User, bought: MemberPackage): void {
    const holder = accountHolder(state, user);
    const isSameTier = holder.member_type === bought.member_type && holder.member_expire_at > serverTime();
    const from = isSameTier ? readServerTime(holder.member_expire_at) : Date.now();
    const period = bought.member_key.endsWith('_yearly') ? 365 * DAY : MONTH;
    holder.member_type = bought.member_type;
    holder.member_expire_at = serverTime(from + period);
    bookPoints(state, user, `开通${bought.title}`, [{title: '会员赠送', points: bought.member_points}], {
      expire_at: serverTime(Date.now() + MONTH),
      biz_type: 30,
    });
  }

  routes.post('/recharge/package/pay', guards.signedIn, async c => {
    const {package_code, count} = await readBody(
      c,
      object({package_code: filledText, pay_type: payType, count: number}),
    );
    const bought =
      state.rechargePackages.find(row => row.package_code === package_code) ?? refuse(404, '套餐不存在');
    if (!Number.isInteger(count) || count < 1) refuse(400, '购买数量无效');
    const {user} = c.var;
    return order(c, () => {
      if (count > MOST_PACKAGES_PAID) return false;
      const points = bought.package_points * count;
      const expire_at = serverTime(Date.now() + 2 * 365 * DAY);
      bookPoints(state, user, '购买小鱼干', [{title: '小鱼干充值', points}], {biz_type: 41, expire_at});
      return true;
    });
  });

  routes.post('/recharge/member/subscribe/pay', guards.signedIn, async c => {
    const {member_key} = await readBody(c, object({member_key: filledText, pay_type: payType}));
    const bought = memberPackage(member_key);
    const {user} = c.var;
    return order(c, () => startMembership(user, bought));
  });

  routes.post('/recharge/subscriptions/wechat/contract-order', guards.signedIn, async c => {
    const bought = memberPackage((await readBody(c, object({member_key: filledText}))).member_key);
    const {user} = c.var;
    if (user.wechat_subscription?.status === 'SIGNED') refuse(409, '已有生效中的连续包月');
    const contract = {
      id: state.nextNumber(),
      member_package_id: bought.id,
      created_at: serverTime(),
      contract_code: `WX${Date.now()}`,
    };
    user.wechat_subscription = {...contract, status: 'PENDING_SIGN', next_deduct_at: ''};
    return order(c, () => {
      startMembership(user, bought);
      user.wechat_subscription = {
        ...contract,
        status: 'SIGNED',
        next_deduct_at: user.member_expire_at,
        signed_at: serverTime(),
      };
    });
  });

  routes.get('/recharge/status', guards.signedIn, c => {
    const asked = state.orders.find(
      row => row.bizOrderNo === c.req.query('order_no') && row.user_id === c.var.user.user_id,
    );
    return c.json({data: {status: (asked ?? refuse(404, '订单不存在')).status}});
  });

  routes.post('/recharge/subscriptions/wechat/terminate', guards.signedIn, c => {
    const subscription = c.var.user.wechat_subscription;
    if (subscription?.status !== 'SIGNED') return refuseCoded('没有生效中的连续包月');
    subscription.status = 'TERMINATED';
    return c.json(coded({}));
  });

  routes.get('/invitation-code/personal', guards.signedIn, c => {
    const {invitation_code: code, invited_by} = c.var.user;
    return c.json(coded({code, is_bound_invitation_code: invited_by !== ''}));
  });

  function inviter(c: Call, code: string): User | undefined {
    const wanted = code.trim().toUpperCase();
    return state.users.find(user => user !== c.var.user && user.invitation_code === wanted);
  }

  routes.post('/invitation-code/activate', guards.signedIn, async c => {
    const {code} = await readBody(c, object({code: text}));
    if (!/^[A-Za-z0-9]{6}$/.test(code.trim())) refuse(400, '邀请码无效');
    const found = inviter(c, code) ?? refuse(400, '邀请码无效');
    c.var.user.invited_by ||= found.user_id;
    return c.json({data: {activated: true}});
  });

  routes.post('/invitation-code/activate-reward', guards.signedIn, async c => {
    const {code} = await readBody(c, object({code: text}));
    const {user} = c.var;
    const found = inviter(c, code);
    if (!found) return refuseCoded('邀请码无效');
    if (user.invited_by) return refuseCoded('已绑定过邀请码');
    user.invited_by = found.user_id;
    const reward = [{title: '邀请奖励', points: INVITATION_REWARD}];
    bookPoints(state, user, '填写邀请码奖励', reward, {biz_type: 33});
    bookPoints(state, found, '邀请好友奖励', reward, {biz_type: 33});
    state.notifyMessages.insert({user_id: user.user_id, type: 'invitee'});
    state.notifyMessages.insert({user_id: found.user_id, type: 'inviter'});
    return c.json(coded({points: INVITATION_REWARD}));
  });

  routes.get('/notify-messages', guards.signedIn, c => {
    const messages = state.notifyMessages
      .filter(row => row.user_id === c.var.user.user_id)
      .map(({id, type, created_at}) => ({id, type, created_at}));
    return c.json(coded(messages, {questionnaire_records: []}));
  });

  routes.delete('/notify-messages/:id', guards.signedIn, c => {
    const message = state.notifyMessages.get(idParam(c));
    if (message?.user_id !== c.var.user.user_id) return refuseCoded('消息不存在');
    state.notifyMessages.delete(message.id);
    return c.json(coded({}));
  });

  return routes;
}

/** These calls tell a failure by `code`, with status 200. */
function refuseCoded(message: string): never {
  throw new Refusal(200, {code: 400, message, data: null});
}
