/** What the user reads when nobody answered. */
export const NETWORK_ERROR_TEXT = '网络错误，请稍后重试';

/** What the user reads of a refusal without a reason. */
export const FAILED_TEXT = '请求失败';

/** No session is ever prolonged, so this is how most of them end. */
export const SESSION_EXPIRED_TEXT = '登录已过期，请重新登录';

export const SESSION_REFUSED_TEXT = '登录状态异常，请重新登录。';

/**
 * For what the server no longer gives. It answers alike for something that was deleted and for something that a
 * colleague no longer shares, so the text names both. With `isOwn` only the first is possible.
 */
export const goneText = (thing: string, isOwn = false): string =>
  `该${thing}已被删除${isOwn ? '' : '，或您已无权查看'}`;

/** The gateway speaks with these, not the backend: nothing is known about the request itself. */
export const GATEWAY_STATUSES: ReadonlySet<number> = new Set([502, 503, 504]);

/** The server is in trouble or too busy. That says nothing about who asked, nor about what he asked for. */
export const isWithoutVerdict = (status: number): boolean =>
  status >= 500 || status === 408 || status === 429;

/** The reason that the backend gives. Only text is handed out, since it ends up on the screen. */
export function errorTextOf(body: unknown): string {
  const error = (body as {error?: unknown} | null)?.error;
  if (typeof error === 'string') return error || FAILED_TEXT;
  const description = (error as {description?: unknown} | null | undefined)?.description;
  return typeof description === 'string' && description ? description : FAILED_TEXT;
}

/** Why something was refused: in the backend's words, or in the given ones where it has none. */
export const refusalText = (error: string | undefined, fallback: string): string =>
  !error || error === FAILED_TEXT ? fallback : error;

/** The message that a thrown value carries, or the given text when it carries none. */
export function failureText(failure: unknown, fallback = 'Unknown error'): string {
  if (typeof failure === 'string') return failure || fallback;
  if (typeof failure !== 'object' || failure === null || !('message' in failure)) return fallback;
  return typeof failure.message === 'string' && failure.message ? failure.message : fallback;
}

/** Why a thrown refusal was one: in the backend's words, or in the given ones where it has none. */
export const thrownRefusalText = (failure: unknown, fallback: string): string =>
  refusalText(failureText(failure, ''), fallback);
