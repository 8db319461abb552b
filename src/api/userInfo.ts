import {readUserInfo} from '@/core/request/readUserInfo';
import type {UserInfo} from '@/core/request/types';
import {bodyOrThrow, member, resultOf, type ClientResult} from './results';
import {send} from './send';

const REQUIRED_FIELDS = ['id', 'user_id', 'nickname', 'username', 'email'] as const;

function isSet(value: unknown): boolean {
  return typeof value === 'string' ? value.trim() !== '' : Boolean(value);
}

function isComplete(user: UserInfo | null | undefined): user is UserInfo {
  const missing = REQUIRED_FIELDS.find(field => !isSet(member(user, field)));
  if (missing) console.warn(`Missing or empty required field: ${missing}`);
  return !missing;
}

/** Runs a request and names the function in the log before the failure goes on to the caller. */
async function logged<Result>(what: string, run: () => Promise<Result>): Promise<Result> {
  try {
    return await run();
  } catch (failure) {
    console.error(`Error ${what} user info:`, failure);
    throw failure;
  }
}

/**
 * The user's record, or null when there is none or when it lacks what an account needs.
 * For code around the app.
 */
export function checkUserInfo(userId: string, token?: string): Promise<UserInfo | null> {
  return logged('checking', async () => {
    const reply = await send<UserInfo>({path: '/user-info', query: {user_id: userId}, token});
    if (reply.status === 404) return null;
    const user = await bodyOrThrow(reply);
    if (isComplete(user)) return user;
    // The record itself holds a phone number and an address, and log lines leave the device.
    console.warn('User info is incomplete:', member(user, 'id'));
    return null;
  });
}

/** For code around the app. */
export function createUserInfo(record: Partial<UserInfo>, token?: string): Promise<UserInfo | undefined> {
  return logged('creating', () =>
    bodyOrThrow(send<UserInfo>({method: 'POST', path: '/user-info', body: record, token})),
  );
}

type UserInfoChanges = Pick<UserInfo, 'user_id'> &
  Partial<Pick<UserInfo, 'first_accessed' | 'avatar' | 'nickname' | 'email'>>;

/** Changes the given fields and returns the whole updated record. */
export function updateUserInfo(changes: UserInfoChanges, token?: string): Promise<UserInfo | undefined> {
  return logged('updating', () =>
    bodyOrThrow(
      send<UserInfo>({method: 'PATCH', path: `/user-info/${changes.user_id}`, body: changes, token}),
    ).then(readUserInfo),
  );
}

/** Takes the bound address off the account; `otp` is the code that was sent to it. */
export async function unbindEmail(
  userId: string,
  request: {email: string; otp: string},
  token?: string,
): Promise<ClientResult & {message?: string}> {
  const {success, data, ...refusal}: ClientResult<string> = await resultOf(
    '解绑邮箱失败',
    {method: 'POST', path: `/user-info/${userId}/unbind-email`, body: request, token},
    (body?: {message?: string} | null) => body?.message || '邮箱解绑成功',
  );
  if (success) return {success, message: data};
  console.error('Error unbinding email:', refusal.error);
  return {success, ...refusal};
}
