import {emitCrossPlatformEvent} from '../eventBus';
import {isRecord} from '../readers';
import {baseAddressOf} from './addresses';
import {getCachedDeviceInfoHeaders} from './deviceInfo';
import {
  errorTextOf,
  FAILED_TEXT,
  failureText,
  GATEWAY_STATUSES,
  isWithoutVerdict,
  NETWORK_ERROR_TEXT,
  SESSION_EXPIRED_TEXT,
} from './failureText';
import {fetchInTime, readAllBytes} from './fetchInTime';
import {withQuery} from './query';
import {readUserInfo} from './readUserInfo';
import {
  checkAndHandleToken,
  endRefusedSession,
  reportUnauthorized,
  takeStoredToken,
  type TakenToken,
} from './session';
import type {ApiResult, ApiTarget, QueryParams, UserInfo} from './types';

export interface ApiOptions extends Omit<RequestInit, 'headers'> {
  headers?: Record<string, string>;
}

const REFUSED_TEXT = '认证失败';

const statusOf = ({status}: Response): ApiResult<never> =>
  isWithoutVerdict(status) ? {status, noAnswer: true} : {status};

function report(endpoint: string, failure: unknown): void {
  // Without the query: addresses and search words stand there, and log lines leave the device.
  console.error('API call failed:', failure, endpoint.split('?')[0]);
}

// Engines report a lost network in English, as an error of a special kind or behind "fetch failed".
const OWN_REASON = /^Error: (?!fetch failed)(.+)/s;

/** The result without an answer. Its text is shown, and the engine's words would tell nobody anything. */
function unanswered(endpoint: string, failure: unknown): ApiResult<never> {
  report(endpoint, failure);
  const reason = OWN_REASON.exec(String(failure))?.[1];
  return {error: reason ?? NETWORK_ERROR_TEXT, status: 500, noAnswer: true};
}

/** What came of a request before anybody has made sense of it. */
interface RawAnswer {
  reply: Response;
  text?: string;
  bytes?: ArrayBuffer;
}

function jsonResult<Body>({reply, text = ''}: RawAnswer, endpoint: string, isRead: boolean): ApiResult<Body> {
  const {status, ok} = reply;
  try {
    const body: unknown = JSON.parse(text);
    // Without this, a list would take any other answer for "there is nothing".
    if (ok && isRead && !isRecord(body)) throw new TypeError('What is read comes in a record');
    if (ok) return {data: body as Body, status};
    return {error: errorTextOf(body), ...statusOf(reply)};
  } catch (failure) {
    // The backend always answers in JSON. A page in its place comes from the gateway or,
    // with a success status, from a hotspot that wants a sign-in of its own.
    if (ok || GATEWAY_STATUSES.has(status)) return unanswered(endpoint, failure);
    report(endpoint, failure);
    return {error: FAILED_TEXT, status: 500, noAnswer: true};
  }
}

/**
 * Sends a request to the backend: the one way by which the app does so. Never throws.
 * A call without a token of its own relies on the stored session: it is not sent once that has expired,
 * and a refusal ends the session.
 */
export async function apiCall<Body = unknown>(
  endpoint: string,
  options: ApiOptions = {},
  params?: QueryParams,
  target: ApiTarget = 'web',
  skipBody = false,
  tokenOverride?: string,
  noAuth = false,
): Promise<ApiResult<Body>> {
  let isSent = false;
  try {
    const usesStoredToken = !tokenOverride && !noAuth;
    if (usesStoredToken && !(await checkAndHandleToken())) {
      await reportUnauthorized(SESSION_EXPIRED_TEXT);
      return {error: SESSION_EXPIRED_TEXT, status: 401};
    }

    const taken: TakenToken | null = usesStoredToken ? await takeStoredToken() : null;
    const token = noAuth ? null : tokenOverride || taken?.token;
    const headers = {
      ...options.headers,
      ...(token && {Authorization: `Bearer ${token}`}),
      ...(await getCachedDeviceInfoHeaders()),
    };

    const address = `${baseAddressOf(target)}${withQuery(endpoint, params)}`;
    isSent = true;
    const answer = await fetchInTime<RawAnswer>(address, {...options, headers}, async timed => {
      const {reply} = timed;
      if (reply.status === 401 || skipBody) return {reply};
      // An object may be large, and take as long as it needs.
      if (target === 'storage') return {reply, bytes: await readAllBytes(timed)};
      return reply.status === 204 ? {reply} : {reply, text: await reply.text()};
    });
    isSent = false;

    const {reply, bytes} = answer;
    const {status} = reply;
    if (status === 401) {
      if (taken) await endRefusedSession(taken);
      else if (token) emitCrossPlatformEvent('session:doubted', {});
      return {error: REFUSED_TEXT, status};
    }
    if (skipBody) return statusOf(reply);
    if (target === 'storage') return {data: bytes as Body, ...statusOf(reply)};
    return status === 204
      ? {status}
      : jsonResult<Body>(answer, endpoint, (options.method ?? 'GET') === 'GET');
  } catch (failure) {
    if (isSent) return unanswered(endpoint, failure);
    report(endpoint, failure);
    return {error: failureText(failure, 'Unknown error'), status: 500};
  }
}

interface UserInfoResult {
  success: boolean;
  data?: UserInfo;
  error?: string;
  status: number;
  /** Nothing was said about this user or his token: the session is as good as before. */
  noAnswer?: true;
}

/** An answer about the token, the right to the record, or the user himself. */
const ENDS_SESSION: ReadonlySet<number> = new Set([401, 403, 404]);

/**
 * Reads the user's record with the given token; a refusal leaves the stored session alone. What comes to neither
 * a record nor a refusal of this user counts as no answer, whatever its status.
 */
export async function getUserInfo(userId: string, accessToken: string): Promise<UserInfoResult> {
  const {data, ...result} = await apiCall<UserInfo>(
    `/user-info/${encodeURIComponent(userId)}`,
    // As a header, not as `apiCall`'s own token: if that is refused, the app reads this very record to see whether
    // the session still holds, and so on without end.
    {headers: {Authorization: `Bearer ${accessToken}`}},
    undefined,
    'web',
    false,
    undefined,
    true,
  );
  const user = result.status === 200 ? readUserInfo(data) : undefined;
  if (user) return {success: true, ...result, data: user};
  return {success: false, ...result, ...(!ENDS_SESSION.has(result.status) && {noAnswer: true})};
}
