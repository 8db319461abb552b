import {act, render, screen} from '@testing-library/react-native';
import {View} from 'react-native';
import {PageLoading} from './PageLoading';

const spinner = () => screen.queryByLabelText('加载中');
const waitFor = (subject: string) => (
  <View>
    <PageLoading key={subject} />
  </View>
);

test('a wait shows its spinner late, but at once where it takes over from another', () => {
  jest.useFakeTimers();
  render(waitFor('session'));
  expect(spinner()).toBeNull();
  act(() => void jest.advanceTimersByTime(200));
  expect(spinner()).not.toBeNull();

  screen.rerender(waitFor('page'));
  expect(spinner()).not.toBeNull();

  screen.unmount();
  render(waitFor('page'));
  expect(spinner()).toBeNull();
});
