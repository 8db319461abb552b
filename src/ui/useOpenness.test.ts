import {renderHook} from '@testing-library/react-native';
import {AccessibilityInfo} from 'react-native';
import {useOpenness} from './useOpenness';

test('what opens stands in its place at once for whoever wants less motion', () => {
  const [, wantLess] = jest.mocked(AccessibilityInfo.addEventListener).mock.calls.at(-1)!;
  const open = () => {
    const {result} = renderHook(() => useOpenness(true, {openMs: 300, closeMs: 200}));
    return JSON.stringify(result.current.openness);
  };
  expect(open()).toBe('0');
  wantLess(true as never);
  expect(open()).toBe('1');
});
