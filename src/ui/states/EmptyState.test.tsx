import {act, render, screen} from '@testing-library/react-native';
import {useState} from 'react';
import {AppState} from 'react-native';
import type {LoadPhase} from '@/core/loadPhase';
import {noteConnection} from '@/core/request/connection';
import {muteConsole} from '@/testing/muteConsole';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {EmptyState} from './EmptyState';

function Report() {
  const [phase, setPhase] = useState<LoadPhase>('failed');
  return <EmptyState phase={phase} text="内容为空" onRetry={() => setPhase('read')} />;
}

it.each([
  ['the network is back, also where it was gone before', true, 4000],
  ['the server may be back', false, 15_000],
])('asks again by itself once %s', async (_rule, isOffline, afterMs) => {
  muteConsole();
  jest.useFakeTimers();
  globalThis.fetch = (async () => new Response()) as typeof fetch;
  noteConnection(isOffline);
  await render(<Report />, {wrapper: ColorThemeProvider});
  expect(screen.getByText('加载失败')).toBeTruthy();
  await act(() => jest.advanceTimersByTimeAsync(afterMs));
  expect(screen.getByText('内容为空')).toBeTruthy();
  jest.useRealTimers();
});

it('asks again by itself once the user is back', async () => {
  const listen = jest.spyOn(AppState, 'addEventListener');
  await render(<Report />, {wrapper: ColorThemeProvider});
  for (const state of ['background', 'active'] as const)
    await act(async () => listen.mock.calls.forEach(([, tell]) => (tell as (now: string) => void)(state)));
  expect(screen.getByText('内容为空')).toBeTruthy();
});

it('leaves it to the user to ask again a server that refuses', async () => {
  jest.useFakeTimers();
  noteConnection(false);
  const retry = jest.fn();
  await render(<EmptyState phase="failed" isRefused text="" onRetry={retry} />, {
    wrapper: ColorThemeProvider,
  });
  await act(() => jest.advanceTimersByTimeAsync(600_000));
  expect(retry).not.toHaveBeenCalled();
  jest.useRealTimers();
});
