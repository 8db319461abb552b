import type {StoredObject, User} from '../data/rows.ts';
import {mayRead} from '../rules/access.ts';
import {bytesBody, newRoutes, numberQuery, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const MAX_UPLOAD_BYTES = 5 * 1024 * 1024;

/** Where a user may write, by bucket. */
const OWN_FOLDER: Record<string, (user: User) => string> = {
  avatars: user => `users/${user.user_id}/`,
  'chat-image': user => `${user.user_id}/`,
};

/** "<bucket>/<path>" behind this part of the address; never leaves its bucket. */
function objectKey(c: Call, prefix: string): string {
  const segments = c.req.path
    .slice(`/storage/v1/object/${prefix}`.length)
    .split('/')
    .map(segment => {
      try {
        return decodeURIComponent(segment);
      } catch {
        return '';
      }
    });
  const isSound = segments.length > 1 && segments.every(part => part && !/^\.{1,2}$|[/\\]/.test(part));
  return isSound ? segments.join('/') : refuse(400, '文件路径无效');
}

export function storageRoutes({state, guards}: Services) {
  const routes = newRoutes();

  function send(c: Call, stored: StoredObject | undefined) {
    if (!stored) return refuse(404, '文件不存在');
    // Also of what is written anew under its key.
    return c.body(bytesBody(stored.bytes), 200, {
      'Content-Type': stored.type,
      'Cache-Control': 'max-age=3600',
    });
  }

  function ownKey(c: Call): string {
    const key = objectKey(c, '');
    const [bucket = ''] = key.split('/', 1);
    const folder = OWN_FOLDER[bucket]?.(c.var.user);
    return folder && key.startsWith(`${bucket}/${folder}`) ? key : refuse(403, '没有权限');
  }

  routes.get('/public/*', c => {
    const key = objectKey(c, 'public/');
    return key.startsWith('chat-image/') ? send(c, state.objects.get(key)) : refuse(404, '文件不存在');
  });

  routes.get('/authenticated/*', guards.direct, c => {
    const stored = state.objects.get(objectKey(c, 'authenticated/'));
    return send(c, stored && mayRead(state, c.var.user, {user_id: stored.owner}) ? stored : undefined);
  });

  routes.post('/list/:bucket/:prefix{.+}?', guards.direct, c => {
    const {bucket, prefix = ''} = c.req.param();
    const start = `${bucket}/`;
    const offset = Number(c.req.query('offset') ?? 0);
    const names = [...state.objects]
      .filter(([key, stored]) => stored.owner === c.var.user.user_id && key.startsWith(start + prefix))
      .map(([key]) => ({name: key.slice(start.length)}))
      .toSorted((a, b) => a.name.localeCompare(b.name));
    return c.json(names.slice(offset, offset + numberQuery(c, 'limit', 100)));
  });

  routes.get('/*', guards.direct, c => {
    const key = objectKey(c, '');
    const stored = state.objects.get(key);
    const isReadable = key.startsWith('avatars/') || stored?.owner === c.var.user.user_id;
    return send(c, isReadable ? stored : undefined);
  });

  routes.post('/*', guards.signedIn, async c => {
    const key = ownKey(c);
    const bytes = new Uint8Array(await c.req.arrayBuffer());
    if (bytes.length > MAX_UPLOAD_BYTES) refuse(413, '图片不能超过 5MB');
    if (state.objects.has(key) && c.req.query('upsert') !== 'true') refuse(409, '文件已存在');
    const type = c.req.header('Content-Type') ?? 'application/octet-stream';
    state.objects.set(key, {bytes, type, owner: c.var.user.user_id});
    return c.json({Key: key});
  });

  routes.delete('/*', guards.signedIn, c => {
    if (!state.objects.delete(ownKey(c))) refuse(404, '文件不存在');
    return c.json({success: true});
  });

  return routes;
}
