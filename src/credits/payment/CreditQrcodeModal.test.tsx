import {act, fireEvent, screen} from '@testing-library/react-native';
import {StrictMode} from 'react';
import {encode} from 'uqr';
import {CreditContext} from '@/state/credits/CreditProvider';
import {createCreditStore} from '@/state/credits/creditStore';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {json, TestServer, type SentRequest} from '@/testing/testServer';
import {sessionOf} from '@/testing/testWorkspace';
import {CreditQrcodeModal} from './CreditQrcodeModal';

// Counts the codes that are worked out.
jest.mock('uqr', () => ({encode: jest.fn(jest.requireActual<typeof import('uqr')>('uqr').encode)}));

afterEach(() => jest.useRealTimers());

it('makes one order and one code, and tells of the payment once, however late the answers come', async () => {
  muteConsole();
  let orders = 0;
  const answers: (() => void)[] = [];
  new TestServer().replyWith(({path}: SentRequest) => {
    if (path.includes('/recharge/status')) {
      return new Promise(resolve => answers.push(() => resolve(json({data: {status: 'success'}}))));
    }
    if (path.endsWith('/points')) return json({data: {account: {}, available_points: 5}});
    if (path.includes('/recharge/packages'))
      return json({data: [{package_code: 'P', package_price: 9.9, package_points: 100}]});
    if (path.includes('/recharge/package/pay')) orders += 1;
    return json({data: {payBody: 'alipay://1', bizOrderNo: 'N1'}});
  });
  const credits = createCreditStore();
  credits.follow(sessionOf('u1'));
  const on = {onClose: jest.fn(), onSuccess: jest.fn(), onError: jest.fn()};
  await renderSignedIn(
    <StrictMode>
      <CreditContext.Provider value={credits.store}>
        <CreditQrcodeModal {...on} isOpen amount={9.9} packageType="points" packageCode="P" />
      </CreditContext.Provider>
    </StrictMode>,
  );

  jest.useFakeTimers({doNotFake: ['queueMicrotask', 'nextTick', 'setImmediate']});
  fireEvent.press(screen.getByText('同意并支付'));
  await screen.findByText('请使用支付宝扫码完成支付');
  jest.mocked(encode).mockClear();
  await act(() => jest.advanceTimersByTimeAsync(7000));
  expect(answers).toHaveLength(1);

  await act(async () => answers.forEach(answer => answer()));
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect({orders, questions: answers.length}).toEqual({orders: 1, questions: 1});
  expect(on.onSuccess).toHaveBeenCalledTimes(1);
  expect(encode).not.toHaveBeenCalled();
});
