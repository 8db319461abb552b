import {act, render, screen} from '@testing-library/react-native';
import {createCreditStore} from '@/state/credits/creditStore';
import {CreditContext} from '@/state/credits/CreditProvider';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {CountDown} from './CountDown';

it('draws only its digits again each second, and goes when the offer ends', () => {
  jest.useFakeTimers();
  render(
    <CreditContext.Provider value={createCreditStore().store}>
      <CountDown targetTime={Date.now() + 59_000} />
    </CreditContext.Provider>,
    {wrapper: ColorThemeProvider},
  );
  // A part that is drawn again gets new properties.
  const drawn = () => screen.getByText('优惠仅剩').props;
  const first = drawn();
  act(() => jest.advanceTimersByTime(10_000));
  expect(screen.getByText('49')).toBeTruthy();
  expect(drawn()).toBe(first);

  act(() => jest.advanceTimersByTime(49_000));
  expect(screen.toJSON()).toBeNull();
  jest.useRealTimers();
});
