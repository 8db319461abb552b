import {setGlobalToastAdapter} from '@/core/toast';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {sessionOf, settle} from '@/testing/testWorkspace';
import {createLinkedAccountMembers} from './linkedAccount';
import type {LoginAccess} from './loginAccess';
import type {AccountQuestion} from './LoginContext';

const toast = jest.fn();
let question: AccountQuestion | undefined;
const access: Partial<LoginAccess> = {
  set(changes) {
    question = changes.accountQuestion;
  },
};
const {admitLinkedAccount} = createLinkedAccountMembers(access as LoginAccess);

beforeEach(() => {
  toast.mockClear();
  setGlobalToastAdapter({show: toast});
  new TestServer().replyWith(({path, headers}: SentRequest) => {
    if (headers.Authorization === 'Bearer ended') return json({}, 401);
    const user_id = path.split('/').at(-1);
    return json({id: 1, user_id, nickname: '王芳', phone: user_id === 'u1' ? '8613800138000' : ''});
  });
});

it('asks who is signed in before another account takes his place, and nobody else', async () => {
  await signIn('T1');
  for (const isWanted of [false, true]) {
    const admitted = admitLinkedAccount(sessionOf('u2'));
    await settle();
    expect(question).toMatchObject({present: '王芳（尾号 8000）', linked: '王芳'});
    question?.answer(isWanted);
    expect(Boolean(await admitted)).toBe(isWanted);
  }
  expect(toast).not.toHaveBeenCalled();

  await getGlobalAuthTokenStorage().clearAuthData();
  const tellWhoIsIn = await admitLinkedAccount(sessionOf('u2'));
  await settle();
  // Not before he is.
  expect(toast).not.toHaveBeenCalled();
  tellWhoIsIn?.();
  await settle();
  expect(toast).toHaveBeenCalledWith('已登录账号：王芳', 'info', 3000);
});

it.each([
  ['signed in already', 'T1', sessionOf('u1'), false],
  ['signed in, but no longer', 'ended', sessionOf('u1'), true],
  ['signed in, and another user no longer', 'T1', sessionOf('u2', 'ended'), false],
  ['no longer signed in, and another user is', 'ended', sessionOf('u2'), true],
])('takes what a link brings without a question only in place of nobody: %s', async (...given) => {
  const [, present, linked, isTaken] = given;
  await signIn(present);
  expect(Boolean(await admitLinkedAccount(linked))).toBe(isTaken);
  expect(question).toBeUndefined();
});
