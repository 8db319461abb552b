import type {Application} from '../data/records.ts';
import type {User} from '../data/rows.ts';
import {serverTime} from '../data/time.ts';
import {
  checkCode,
  checkPassword,
  contact,
  isEmail,
  phoneDigits,
  sendCode,
  userByContact,
} from '../rules/codes.ts';
import {deleteUser} from '../rules/deleteUser.ts';
import {registerUser} from '../rules/registerUser.ts';
import {filledText, object, oneOf, optional, record, text} from '../web/fields.ts';
import {cut, newRoutes, numberQuery, readBody} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const application = object({
  user_id: optional(text),
  email: optional(text),
  phone: optional(text),
  user_type: oneOf('individual', 'organization'),
  organization_name: optional(text),
  job_title: optional(text),
  usage_purpose: text,
  source_channel: optional(text),
});

export function authRoutes({state, guards}: Services) {
  const routes = newRoutes();

  /** A contact that nobody holds becomes a new account, unless it has applied for one and is not approved. */
  function admit(address: string): User {
    const applied = state.applications
      .filter(row => (isEmail(address) ? row.email?.toLowerCase() : phoneDigits(row.phone ?? '')) === address)
      .at(-1);
    if (applied?.approval_status === 'pending') refuse(403, '注册申请正在审核中');
    if (applied?.approval_status === 'rejected') refuse(403, '注册申请未通过');
    return registerUser(state, isEmail(address) ? {email: address} : {phone: address});
  }

  const signIn = (address: string) =>
    state.openSession((userByContact(state, address) ?? admit(address)).user_id);

  function ownerOf(address: string): User {
    return userByContact(state, address) ?? refuse(404, '账号不存在');
  }

  function requireFree(address: string, user: User): void {
    const holder = userByContact(state, address);
    if (holder && holder !== user) refuse(409, isEmail(address) ? '该邮箱已被绑定' : '该手机号已被绑定');
  }

  routes.post('/auth/otp', guards.open, async c => {
    sendCode(state, await readBody(c, contact));
    return c.json({success: true});
  });

  routes.post('/auth/login-otp', guards.open, async c => {
    const address = await readBody(c, contact);
    const {token} = await readBody(c, object({token: text}));
    checkCode(state, address, token);
    return c.json(signIn(address));
  });

  routes.post('/auth/login', guards.open, async c => {
    const address = await readBody(c, contact);
    const {password} = await readBody(c, object({password: text}));
    const user = userByContact(state, address);
    if (!user?.is_review_account) return refuse(400, '账号或密码错误');
    checkPassword(password);
    return c.json(state.openSession(user.user_id));
  });

  // The carrier's token names a number; here its digits do, or else the first account's number.
  routes.post('/auth/login-token-verify', guards.open, async c => {
    const {token} = await readBody(c, object({token: filledText}));
    const digits = phoneDigits(token);
    const phone = /^86\d{11}$/.test(digits) ? digits : (state.users.all()[0]?.phone ?? digits);
    return c.json({...signIn(phone), phone});
  });

  routes.post('/auth/login-oauth', guards.open, async c => {
    const {user_id, nickname, email} = await readBody(
      c,
      object({user_id: filledText, nickname: text, email: optional(text)}),
    );
    if (!state.userByUuid(user_id)) {
      const isFree = email && !userByContact(state, email.toLowerCase());
      registerUser(state, {user_id, nickname, email: isFree ? email.toLowerCase() : ''});
    }
    return c.json({success: true});
  });

  routes.post('/auth/bind-account-otp', guards.signedIn, async c => {
    const address = await readBody(c, contact);
    requireFree(address, c.var.user);
    sendCode(state, address);
    return c.json({success: true});
  });

  routes.patch('/auth/bind-account', guards.signedIn, async c => {
    const address = await readBody(c, contact);
    const {otp} = await readBody(c, object({otp: text}));
    const {user} = c.var;
    requireFree(address, user);
    checkCode(state, address, otp);
    user[isEmail(address) ? 'email' : 'phone'] = address;
    return c.json(state.openSession(user.user_id));
  });

  routes.post('/auth/bind-wechat', guards.signedIn, async c => {
    const {wechat_user_id} = await readBody(
      c,
      object({
        wechat_access_token: filledText,
        wechat_user_meta: record,
        wechat_app_meta: record,
        wechat_user_id: filledText,
      }),
    );
    const holder = state.users.find(user => user.wechat_user_id === wechat_user_id);
    if (holder && holder !== c.var.user) refuse(409, '该微信已绑定其他账号');
    c.var.user.wechat_user_id = wechat_user_id;
    return c.json({success: true});
  });

  routes.post('/auth/otp-custom', guards.open, async c => {
    const address = await readBody(c, contact);
    ownerOf(address);
    sendCode(state, address);
    return c.json({success: true});
  });

  routes.post('/auth/otp-custom/verify', guards.open, async c => {
    const address = await readBody(c, contact);
    const {otp} = await readBody(c, object({otp: text}));
    checkCode(state, address, otp);
    return c.json({user_id: ownerOf(address).user_id});
  });

  // Nobody is signed in here: the codes sent to the account's own contacts are the only proof.
  routes.delete('/auth/account', guards.open, async c => {
    const {user_id, type, email_otp, phone_otp} = await readBody(
      c,
      object({
        user_id: text,
        type: oneOf('email', 'phone', 'both'),
        email_otp: optional(text),
        phone_otp: optional(text),
      }),
    );
    const user = state.userByUuid(user_id) ?? refuse(404, '账号不存在');
    if (type !== 'phone' || email_otp) checkCode(state, user.email, email_otp ?? '');
    if (type !== 'email' || phone_otp) checkCode(state, user.phone, phone_otp ?? '');
    deleteUser(state, user);
    return c.json({success: true});
  });

  routes.post('/auth/registrations', guards.open, async c => {
    const address = await readBody(c, contact);
    const {user_id: _, ...fields} = await readBody(c, application);
    const owner = userByContact(state, address);
    state.applications.insert({...fields, user_id: owner?.user_id ?? ''});
    return c.json({success: true});
  });

  routes.post('/auth/v2/registration-oauth', guards.open, async c => {
    const fields = await readBody(c, application);
    state.applications.insert({...fields, user_id: fields.user_id ?? ''});
    return c.json({success: true});
  });

  routes.get('/auth/registrations', guards.signedIn, c => {
    if (!c.var.user.is_registration_admin) refuse(403, '没有权限');
    const {user_id, email, phone} = c.req.query();
    const wanted = (row: Application) =>
      (!user_id || row.user_id === user_id) &&
      (!email || row.email?.includes(email)) &&
      (!phone || row.phone?.includes(phone));
    const rows = state.applications.filter(row => Boolean(wanted(row))).toReversed();
    const page = numberQuery(c, 'page', 1);
    const limit = numberQuery(c, 'limit', 20);
    return c.json({items: cut(rows, page, limit), total: rows.length});
  });

  routes.post('/auth/registrations/approval', guards.signedIn, async c => {
    if (!c.var.user.is_registration_admin) refuse(403, '没有权限');
    const {email, phone, approval_status} = await readBody(
      c,
      object({
        email: optional(text),
        phone: optional(text),
        approval_status: oneOf('approved', 'rejected'),
      }),
    );
    if (!email && !phone) refuse(400, '请提供邮箱或手机号');
    const rows = state.applications.filter(
      row => (Boolean(email) && row.email === email) || (Boolean(phone) && row.phone === phone),
    );
    if (rows.length === 0) refuse(404, '申请不存在');
    for (const row of rows) Object.assign(row, {approval_status, approval_at: serverTime()});
    return c.json({success: true});
  });

  return routes;
}
