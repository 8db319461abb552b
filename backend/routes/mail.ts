import type {Mail, MailAccount} from '../data/rows.ts';
import {fillMailbox} from '../demo/mail.ts';
import {filledText, number, object} from '../web/fields.ts';
import {attachment, bytesBody, idParam, newRoutes, numberQuery, readBody, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

/** No mail server is asked: any six characters or more are a right code, but not zeros alone. */
const isRightCode = (code: string) => code.length >= 6 && /[^0]/.test(code);

export function mailRoutes({state, guards}: Services) {
  const routes = newRoutes();

  function ownAccount(c: Call, id: number): MailAccount {
    const account = state.mailAccounts.get(id);
    return account?.user_id === c.var.user.user_id ? account : refuse(404, '邮箱账号不存在');
  }

  function ownMail(c: Call): Mail {
    const mail = state.mails.get(idParam(c));
    if (!mail) return refuse(404, '邮件不存在');
    ownAccount(c, mail.account_id);
    return mail;
  }

  routes.get('/email-provider', guards.signedIn, c => c.json({data: state.mailProviders}));

  routes.get('/email-account', guards.signedIn, c => {
    const own = state.mailAccounts.filter(row => row.user_id === c.var.user.user_id);
    return c.json({data: own.map(({id, email}) => ({id, email}))});
  });

  // The code is checked and then forgotten.
  routes.post('/email-account', guards.signedIn, async c => {
    const {email_provider_id, email, imap_secret} = await readBody(
      c,
      object({
        email_provider_id: number,
        email: filledText,
        imap_username: filledText,
        imap_secret: filledText,
      }),
    );
    if (!state.mailProviders.some(row => row.id === email_provider_id)) refuse(400, '不支持的邮箱服务商');
    if (!isRightCode(imap_secret)) refuse(400, '授权码错误');
    const {user_id} = c.var.user;
    if (state.mailAccounts.find(row => row.user_id === user_id && row.email === email)) {
      refuse(409, '该邮箱已添加');
    }
    const account = state.mailAccounts.insert({user_id, email, email_provider_id});
    fillMailbox(state, c.var.user, account);
    return c.json({data: {id: account.id, email}}, 201);
  });

  routes.delete('/email-account/:id', guards.signedIn, c => {
    const account = ownAccount(c, idParam(c));
    state.mails.deleteGroup(account.id);
    state.mailAccounts.delete(account.id);
    return c.json({success: true});
  });

  routes.get('/email/:accountId/folders', guards.signedIn, c =>
    c.json({data: ownAccount(c, idParam(c, 'accountId')).folders}),
  );

  routes.get('/email/messages', guards.signedIn, c => {
    const account = ownAccount(c, numberQuery(c, 'account_id', 0));
    const folder = c.req.query('folder') ?? 'INBOX';
    const offset = numberQuery(c, 'offset', 0);
    const rows = state.mails
      .group(account.id)
      .filter(mail => mail.folder === folder)
      .toSorted((a, b) => Date.parse(b.date) - Date.parse(a.date))
      .slice(offset, offset + numberQuery(c, 'limit', 15));
    const data = rows.map(({id, uid, from, from_email, from_avatar, subject, preview, date, is_seen}) => ({
      id,
      uid,
      from,
      from_email,
      from_avatar,
      subject,
      preview,
      date,
      internaldate: date,
      is_seen,
    }));
    return c.json({data});
  });

  routes.get('/email/messages/:id', guards.signedIn, c => {
    const {from, subject, date, body_html, body_text, attachments} = ownMail(c);
    const files = attachments.map(({filename, content_type, content}) => ({
      filename,
      content_type,
      size: content.length,
    }));
    return c.json({data: {from, subject, internaldate: date, body_html, body_text, attachments: files}});
  });

  routes.post('/email/messages/:id/read', guards.signedIn, c => {
    ownMail(c).is_seen = true;
    return c.json({success: true});
  });

  routes.get('/email/messages/:id/attachment/:position', guards.direct, c => {
    const file = ownMail(c).attachments[idParam(c, 'position')] ?? refuse(404, '附件不存在');
    return c.body(bytesBody(file.content), 200, attachment(file.filename, file.content_type));
  });

  return routes;
}
