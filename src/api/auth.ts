import {failureText, isWithoutVerdict, NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import type {ApiResult} from '@/core/request/types';
import type {AuthData} from '@/core/session/types';
import {send, type ClientRequest, type TokenHolder} from './send';

/** A session as the backend gives it. */
export interface AuthSession {
  access_token: string;
  refresh_token: string;
  /** Seconds since the epoch. */
  expires_at: number;
  user_id: string;
}

/** An account's phone number or address, under the key that `type` names. */
export type Contact = {type: 'phone'; phone: string} | {type: 'email'; email: string};

/** The outcome of a call that may start a session. */
export interface AuthResult {
  success: boolean;
  user?: {id: string; email: string; phone?: string};
  authData?: AuthSession;
  error?: string;
  errorCode?: string;
  noAnswer?: true;
}

/** The outcome of a call that only has to be accepted. */
export interface AuthConfirmation {
  success: boolean;
  error?: string;
  noAnswer?: true;
  /** Another account has the number or address. */
  isTaken?: true;
}

type Body = Record<string, unknown>;

function authRequest(path: string, body: object, auth?: TokenHolder): ClientRequest {
  return {method: 'POST', path: `/auth/${path}`, body, token: auth?.accessToken};
}

function publicRequest(path: string, body: object): ClientRequest {
  return {method: 'POST', path: `/auth/${path}`, body, isPublic: true};
}

/** Sends a request and keeps a failure while it is put together from reaching the caller. */
async function attempt<Reply>(request: ClientRequest, fallback: string): Promise<ApiResult<Reply>> {
  try {
    return await send<Reply>(request);
  } catch (failure) {
    return {error: failureText(failure, fallback), status: 500};
  }
}

/** The same for calls whose caller reads a fixed text instead of the failure's own. */
async function loggedAttempt<Reply>(request: ClientRequest, name: string): Promise<ApiResult<Reply>> {
  try {
    return await send<Reply>(request);
  } catch (failure) {
    console.error(`${name} error:`, failure);
    return {error: NETWORK_ERROR_TEXT, status: 500};
  }
}

/** Refusals for other reasons come with the same status. */
const TAKEN = /已.*(绑定|注册|占用)/;

function confirmationOf({error, noAnswer, status}: ApiResult): AuthConfirmation {
  if (!error) return {success: true};
  const isTaken = status === 409 || (!isWithoutVerdict(status) && TAKEN.test(error));
  return {success: false, error, noAnswer, ...(isTaken && {isTaken: true})};
}

async function confirmation(request: ClientRequest, fallback: string): Promise<AuthConfirmation> {
  return confirmationOf(await attempt(request, fallback));
}

async function sessionResult(
  request: ClientRequest,
  fallback: string,
  contactOf: (session: AuthSession & {phone?: string}) => {email: string; phone?: string},
): Promise<AuthResult> {
  const {data, error, noAnswer} = await attempt<AuthSession & {phone?: string}>(request, fallback);
  if (error) return {success: false, error, errorCode: error, noAnswer};
  if (!data) return {success: false, error: fallback, errorCode: 'unknown_error'};
  const {access_token, refresh_token, expires_at, user_id} = data;
  return {
    success: true,
    user: {id: user_id, ...contactOf(data)},
    authData: {access_token, refresh_token, expires_at, user_id},
  };
}

const sentContact = (body: {email?: unknown; phone?: unknown}) => () => ({
  email: String(body.email || body.phone || ''),
});

/** Has a sign-in code sent to a phone number or address. */
export function sendOtp(body: Contact): Promise<AuthConfirmation> {
  return confirmation(publicRequest('otp', body), '发送验证码失败');
}

export function loginWithOtp(body: Contact & {token: string}): Promise<AuthResult> {
  return sessionResult(publicRequest('login-otp', body), '登录失败', sentContact(body));
}

export function signIn(body: {email?: string; phone?: string; password: string}): Promise<AuthResult> {
  return sessionResult(publicRequest('login', body), '登录失败', sentContact(body));
}

/** Signs in with the carrier's word for this device's number. */
export function loginWithJVerification(body: {token: string}): Promise<AuthResult> {
  return sessionResult(publicRequest('login-token-verify', body), '一键登录失败', ({phone}) => ({
    email: '',
    phone,
  }));
}

/** For code around the app. */
export function signUp(body: Body): Promise<AuthResult> {
  return sessionResult(publicRequest('sign-up', body), '注册失败', sentContact(body));
}

/** For code around the app. */
export function resetPassword(body: Body): Promise<AuthConfirmation> {
  return confirmation(publicRequest('reset-password', body), '发送重置邮件失败');
}

/** Has a code sent to the number or address that the signed-in user wants to bind. */
export async function sendBindOtp(
  body: Contact,
  auth?: TokenHolder,
): Promise<AuthConfirmation & {errorCode?: string}> {
  const result = await confirmation(authRequest('bind-account-otp', body, auth), '发送绑定验证码失败');
  return result.success ? result : {...result, errorCode: result.error};
}

export function bindAccount(body: Contact & {otp: string}, auth?: TokenHolder): Promise<AuthResult> {
  const request = {...authRequest('bind-account', body, auth), method: 'PATCH'} as const;
  return sessionResult(request, '绑定失败', () => ({email: 'email' in body ? body.email : ''}));
}

export interface WechatBinding {
  wechat_access_token: string;
  wechat_user_meta: object;
  wechat_app_meta: object;
  wechat_user_id: string;
}

export function bindWechat(body: WechatBinding, auth?: TokenHolder): Promise<AuthConfirmation> {
  return confirmation(authRequest('bind-wechat', body, auth), '绑定微信失败');
}

/** Has a code sent to the number or address that the account holds already. */
export async function sendCustomOtp(body: Contact): Promise<AuthConfirmation> {
  return confirmationOf(await loggedAttempt(publicRequest('otp-custom', body), 'Send custom OTP'));
}

export async function verifyCustomOtp(
  body: Contact & {otp: string},
): Promise<AuthConfirmation & {userId?: string}> {
  const request = publicRequest('otp-custom/verify', body);
  const {data, error} = await loggedAttempt<{user_id: string}>(request, 'Verify custom OTP');
  if (error || !data) return {success: false, error: error || '验证码校验失败'};
  return {success: true, userId: data.user_id};
}

export interface AccountDeletion {
  user_id: string;
  type: 'email' | 'phone' | 'both';
  email_otp?: string;
  phone_otp?: string;
}

/** Deletes an account for good; the codes in the body are the proof that its owner asks. */
export async function deleteAccount(body: AccountDeletion): Promise<AuthConfirmation> {
  const request = {...publicRequest('account', body), method: 'DELETE'} as const;
  return confirmationOf(await loggedAttempt(request, 'Delete account'));
}

/** The backend keeps no session to end. */
export function signOut(): Promise<AuthConfirmation> {
  return Promise.resolve({success: true});
}

/** The session to keep on the device, or null when the reply holds no usable one. */
export function convertSessionToAuthData(session: AuthSession | null | undefined): AuthData | null {
  // Stored without a token or a true expiry, it would look like a sign-in and fail at the first call.
  if (!session?.user_id || !session.access_token || !Number.isFinite(session.expires_at)) return null;
  return {
    accessToken: session.access_token,
    refreshToken: session.refresh_token,
    userId: session.user_id,
    expiresAt: new Date(session.expires_at * 1000),
  };
}
