import {idParam, newRoutes} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

/** What concerns the app as a whole. */
export function appRoutes({state, guards}: Services) {
  const routes = newRoutes();

  routes.get('/platform/admin', guards.signedIn, c => c.json({data: c.var.user.platform}));

  routes.get('/app-version', guards.signedIn, c => c.json({data: {items: state.versions.all()}}));

  routes.get('/notification', guards.signedIn, c => {
    const notice = state.notices.all().at(-1);
    if (!notice) return c.json({notification: null});
    const {read_by, ...shown} = notice;
    return c.json({notification: {...shown, is_read: read_by.has(c.var.user.user_id)}});
  });

  routes.post('/notification/:id/read', guards.signedIn, c => {
    const notice = state.notices.get(idParam(c)) ?? refuse(404, '通知不存在');
    notice.read_by.add(c.var.user.user_id);
    return c.json({success: true});
  });

  routes.get('/documentation', guards.open, c => {
    const content = state.documents.get(c.req.query('key') ?? '') ?? refuse(404, '文档不存在');
    return c.json({data: {content}});
  });

  return routes;
}
