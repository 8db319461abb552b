import type {HttpBindings} from '@hono/node-server';
import {Hono, type Context, type MiddlewareHandler} from 'hono';
import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import type {Field} from './fields.ts';
import {refuse} from './refusal.ts';

export type Env = {Bindings: HttpBindings; Variables: {user: User}};
export type Call = Context<Env>;

export const newRoutes = () => new Hono<Env>();

const DEVICE_HEADERS = ['X-Device-Id', 'X-Platform', 'X-OS', 'X-App-Version', 'X-Device-Info'];

function checkDeviceHeaders(c: Call): void {
  const missing = DEVICE_HEADERS.filter(name => !c.req.header(name));
  if (missing.length > 0) refuse(400, `缺少请求头：${missing.join('、')}`);
}

export const bearerToken = (c: Call) => c.req.header('Authorization')?.replace(/^Bearer /, '') ?? '';

function tokenOwner(state: State, token: string): User | undefined {
  const session = state.sessions.get(token);
  if (!session || session.expires_at * 1000 <= Date.now()) return undefined;
  return state.userByUuid(session.user_id);
}

export interface Guards {
  /** Device headers, nobody signed in. */
  open: MiddlewareHandler<Env>;
  /** Device headers and a valid token. */
  signedIn: MiddlewareHandler<Env>;
  /** A valid token alone. */
  direct: MiddlewareHandler<Env>;
}

export function createGuards(state: State): Guards {
  const direct: MiddlewareHandler<Env> = async (c, next) => {
    const user = tokenOwner(state, bearerToken(c));
    if (!user) refuse(401, '登录状态已失效，请重新登录');
    c.set('user', user);
    await next();
  };
  return {
    open: async (c, next) => {
      checkDeviceHeaders(c);
      if (c.req.header('Authorization')) refuse(400, '此接口不接受登录凭证');
      await next();
    },
    signedIn: async (c, next) => {
      checkDeviceHeaders(c);
      await direct(c, next);
    },
    direct,
  };
}

/** The JSON body, checked. */
export async function readBody<T>(c: Call, shape: Field<T>): Promise<T> {
  let value: unknown;
  try {
    value = await c.req.json();
  } catch {
    refuse(400, '请求内容不是有效的 JSON');
  }
  return shape(value, 'body');
}

export function idParam(c: Call, name = 'id'): number {
  const id = Number(c.req.param(name));
  return Number.isInteger(id) ? id : refuse(404, '内容不存在');
}

/** The user whom the path names, who must be the caller. */
export function ownUser(c: Call): User {
  return c.req.param('userId') === c.var.user.user_id ? c.var.user : refuse(403, '没有权限');
}

export function numberQuery(c: Call, name: string, fallback: number): number {
  const value = Number(c.req.query(name));
  return Number.isInteger(value) && value > 0 ? value : fallback;
}

/** Numbers joined by commas: "12,34". */
export function idsQuery(c: Call, name: string): number[] {
  const ids = (c.req.query(name) ?? '').split(',').filter(Boolean).map(Number);
  return ids.length > 0 && ids.every(Number.isInteger) ? ids : refuse(400, `请求参数有误：${name}`);
}

export function cut<Row>(rows: readonly Row[], page: number, size: number): Row[] {
  return rows.slice((page - 1) * size, page * size);
}

/** Paging by `page` and `pageSize`, with the rows under `data`. */
export function pageOf<Row, Shown>(
  c: Call,
  rows: readonly Row[],
  defaultSize: number,
  show: (row: Row) => Shown,
) {
  const page = numberQuery(c, 'page', 1);
  const pageSize = numberQuery(c, 'pageSize', defaultSize);
  return {data: cut(rows, page, pageSize).map(show), total: rows.length, page, pageSize};
}

/** Paging by `page` and `page_size`; the caller puts the rows where its reply has them. */
export function listPage<Row, Shown>(
  c: Call,
  rows: readonly Row[],
  defaultSize: number,
  show: (row: Row) => Shown,
) {
  const page = numberQuery(c, 'page', 1);
  const page_size = numberQuery(c, 'page_size', defaultSize);
  return {rows: cut(rows, page, page_size).map(show), paging: {total: rows.length, page, page_size}};
}

export function attachment(name: string, type: string): Record<string, string> {
  return {
    'Content-Type': type,
    'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(name)}`,
  };
}

/** Bytes as a response body: the type definitions want them over a plain buffer. */
export const bytesBody = (bytes: Uint8Array) => new Uint8Array(bytes);
