import {renderHook} from '@testing-library/react-native';
import {useLatestWish} from './useLatestWish';

it('ends a wish with the next one, with its subject and with the screen', () => {
  const {result, rerender, unmount} = renderHook(useLatestWish, {initialProps: 'one buyer'});
  const isFirstWished = result.current();
  expect(isFirstWished()).toBe(true);
  const isSecondWished = result.current();
  expect([isFirstWished(), isSecondWished()]).toEqual([false, true]);
  rerender('another');
  expect(isSecondWished()).toBe(false);
  const isThirdWished = result.current();
  expect(isThirdWished()).toBe(true);
  unmount();
  expect(isThirdWished()).toBe(false);
});
