import {checkedResult, member, type ClientResult} from './results';

const dataOf = (body: unknown) => member(body, 'data');

export function getInvitationCodes(): Promise<ClientResult> {
  return checkedResult('getInvitationCodes', {path: '/invitation-code'}, {read: dataOf});
}

export function createInvitationCode(request: object = {}, token?: string): Promise<ClientResult> {
  return checkedResult(
    'createInvitationCode',
    {method: 'POST', path: '/invitation-code', body: request, token},
    {expected: [201], read: dataOf},
  );
}

/** Redeems the code that somebody typed while signing in; `token` is that of the new session. */
export function activateInvitationCode(code: string, token?: string): Promise<ClientResult> {
  return checkedResult(
    'activateInvitationCode',
    {method: 'POST', path: '/invitation-code/activate', body: {code}, token},
    {read: dataOf},
  );
}
