import {AppState, type AppStateStatus} from 'react-native';
import {createRetries} from './retries';

it('asks nothing in the background, and at once on the return', async () => {
  jest.useFakeTimers();
  globalThis.fetch = async () => new Response();
  const listen = jest.spyOn(AppState, 'addEventListener');
  const goTo = (state: AppStateStatus) => {
    Object.assign(AppState, {currentState: state});
    listen.mock.lastCall?.[1](state);
  };
  const ask = jest.fn();
  createRetries().note('list', true, ask);

  goTo('background');
  await jest.advanceTimersByTimeAsync(60_000);
  expect(ask).not.toHaveBeenCalled();
  goTo('active');
  await jest.advanceTimersByTimeAsync(0);
  expect(ask).toHaveBeenCalledTimes(1);
});
