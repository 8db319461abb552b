import type {TransactionEvent} from '@sentry/react-native';
import {dropAddressFragments, REPORT_FILTERS, reportText} from './crashReports';

it.each([
  [
    'said "https://www.quenmark.example/login#auth_data=%7B%22SECRET&redirect=%2F"',
    'said "https://www.quenmark.example/login"',
  ],
  ['/login?a=1#auth_data=SECRET', '/login?a=1'],
  ['Lot #7 of chat #12', 'Lot #7 of chat #12'],
])('reports %s without the session in an address', (text, reported) => {
  expect(dropAddressFragments(text)).toBe(reported);
});

it('keeps the session out of traces, and plain log lines on the device', () => {
  const scope: Record<string, unknown> = {};
  scope.client = {scope};
  const trace: TransactionEvent = {
    type: 'transaction',
    request: {url: 'https://www.quenmark.example/login#auth_data=SECRET'},
    sdkProcessingMetadata: {scope},
  };

  const sent = REPORT_FILTERS.beforeSendTransaction(trace);
  expect(sent.request).toEqual({url: 'https://www.quenmark.example/login'});
  expect(
    REPORT_FILTERS.beforeBreadcrumb({category: 'console', message: 'mobile file save 报价.pdf'}),
  ).toBeNull();
});

it('reports what a record in the log says of a failure, and nothing else that it holds', () => {
  const loop: Record<string, unknown> = {};
  loop.originalError = loop;
  const failure = {key: 'draft.7', value: '报价 87 美元', originalError: new Error('full')};
  expect(reportText(['Storage Error:', failure])).toBe(
    'Storage Error: {"key":"draft.7","originalError":{"name":"Error","message":"full"}}',
  );
  expect(reportText(['Failed:', new Error('no'), 7, null, loop])).toBe(
    'Failed: Error: no 7 null [object Object]',
  );
});
