import {act, render, screen} from '@testing-library/react-native';
import {AppState, Text} from 'react-native';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {signIn, TestServer} from '@/testing/testServer';
import {AuthProvider} from '@/core/session/AuthProvider';
import {CreditProvider, useCreditContext} from './CreditProvider';

const MINUTE_MS = 60_000;

let server: TestServer;
let points: number;

const Balance = () => <Text>{useCreditContext(credits => credits.credit)}</Text>;
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  AppState.currentState = 'active';
  await signIn('T1');
  points = 1200;
  server = new TestServer();
  server.replyWith(({path}: {path: string}) =>
    Response.json(
      path.endsWith('/points') ? {data: {available_points: points}} : {code: 200, data: [], total: 0},
    ),
  );
  render(
    <AuthProvider>
      <CreditProvider>
        <Balance />
      </CreditProvider>
    </AuthProvider>,
  );
  await pass(2000);
  server.requests = [];
});

afterEach(() => jest.useRealTimers());

it('shows the balance anew after a charge', async () => {
  expect(screen.getByText('1200')).toBeTruthy();
  points = 1150;
  emitCrossPlatformEvent('credit_done', {});
  await pass(0);
  expect(screen.getByText('1150')).toBeTruthy();
});

it('looks for notices each half minute, but not in the background', async () => {
  await pass(MINUTE_MS);
  expect(server.requests.map(({path}) => path)).toEqual(['/notify-messages', '/notify-messages']);
  server.requests = [];
  AppState.currentState = 'background';
  await pass(10 * MINUTE_MS);
  expect(server.requests).toEqual([]);
});

it('looks no more once a questionnaire is filled', async () => {
  server.replyWith({code: 200, data: [], questionnaire_records: [{}]});
  await pass(MINUTE_MS / 2);
  await pass(5 * MINUTE_MS);
  expect(server.requests).toHaveLength(1);
});
