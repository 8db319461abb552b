import {checkedResult, member, type ClientResult} from './results';
import {send} from './send';

const dataOf = (body: unknown) => member(body, 'data');

export function getInvitationCodes(): Promise<ClientResult> {
  return checkedResult({name: 'getInvitationCodes', expected: [200], read: dataOf}, () =>
    send({path: '/invitation-code'}),
  );
}

export function createInvitationCode(request: object = {}, token?: string): Promise<ClientResult> {
  return checkedResult({name: 'createInvitationCode', expected: [201], read: dataOf}, () =>
    send({method: 'POST', path: '/invitation-code', body: request, token}),
  );
}

/** Redeems the code that somebody typed while signing in; `token` is that of the new session. */
export function activateInvitationCode(code: string, token?: string): Promise<ClientResult> {
  return checkedResult({name: 'activateInvitationCode', expected: [200], read: dataOf}, () =>
    send({method: 'POST', path: '/invitation-code/activate', body: {code}, token}),
  );
}
