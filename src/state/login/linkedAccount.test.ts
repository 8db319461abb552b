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
  new TestServer().replyWith(({path}: SentRequest) => {
    const user_id = path.split('/').at(-1);
    return json({id: 1, user_id, nickname: '王芳', phone: user_id === 'u1' ? '8613800138000' : ''});
  });
});

it('asks who is signed in before another account takes his place, and nobody else', async () => {
  await signIn('T1');
  expect(await admitLinkedAccount(sessionOf('u1'))).toBe(true);
  expect(question).toBeUndefined();

  for (const isWanted of [false, true]) {
    const admitted = admitLinkedAccount(sessionOf('u2'));
    await settle();
    expect(question).toMatchObject({present: '王芳（尾号 8000）', linked: '王芳'});
    question?.answer(isWanted);
    expect(await admitted).toBe(isWanted);
  }
  expect(toast).not.toHaveBeenCalled();

  await getGlobalAuthTokenStorage().clearAuthData();
  expect(await admitLinkedAccount(sessionOf('u2'))).toBe(true);
  await settle();
  expect(toast).toHaveBeenCalledWith('已登录账号：王芳', 'info', 3000);
});
