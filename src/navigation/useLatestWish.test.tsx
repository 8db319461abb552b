import {renderHook} from '@testing-library/react-native';
import {useLatestWish} from './useLatestWish';

it('ends a wish with the next one, and with the screen', () => {
  const {result, unmount} = renderHook(useLatestWish);
  const isFirstWished = result.current();
  expect(isFirstWished()).toBe(true);
  const isSecondWished = result.current();
  expect([isFirstWished(), isSecondWished()]).toEqual([false, true]);
  unmount();
  expect(isSecondWished()).toBe(false);
});
