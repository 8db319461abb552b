import {readPaymentOrder} from './creditRecords';

it.each([
  ['a code and a number', 'x'.repeat(2331), 'N1', true],
  ['no code', '', 'N1', false],
  ['no number', 'alipay://1', '', false],
  ['more than a code holds', '付'.repeat(800), 'N1', false],
])('tells whether an order with %s can be paid', (_what, payBody, bizOrderNo, isTaken) => {
  expect(readPaymentOrder({payBody, bizOrderNo}) !== undefined).toBe(isTaken);
});
