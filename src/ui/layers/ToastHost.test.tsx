import {act, render, screen} from '@testing-library/react-native';
import {useLayoutEffect} from 'react';
import {showToast} from '@/core/toast';
import {ToastHost} from './ToastHost';

it('shows a toast for its time and leaves nothing of it behind', () => {
  jest.useFakeTimers();
  render(<ToastHost />);
  act(() => showToast('头像更新成功', 'success'));
  act(() => jest.advanceTimersByTime(2900));
  expect(screen.getByText('头像更新成功')).toBeTruthy();
  act(() => jest.advanceTimersByTime(100));
  act(() => jest.advanceTimersByTime(300));
  expect(screen.queryByText('头像更新成功')).toBeNull();
  act(() => showToast('保存成功', 'success'));
  expect(screen.getByText('保存成功')).toBeTruthy();
  screen.unmount();
  jest.useRealTimers();
});

function News() {
  useLayoutEffect(() => showToast('您已不在原团队中'), []);
  return null;
}

it('shows what has closed a layer, and not what that layer told before', () => {
  jest.useFakeTimers();
  render(
    <>
      <ToastHost key="page" />
      <ToastHost key="dialog" />
    </>,
  );
  act(() => showToast('组织不存在', 'error'));
  screen.rerender(
    <>
      <ToastHost key="page" />
      <News key="news" />
    </>,
  );
  act(() => jest.advanceTimersByTime(500));
  expect(screen.getByText('您已不在原团队中')).toBeTruthy();
  expect(screen.queryByText('组织不存在')).toBeNull();
  screen.unmount();
  jest.useRealTimers();
});
