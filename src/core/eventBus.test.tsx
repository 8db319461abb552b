import {renderHook} from '@testing-library/react-native';
import {emitCrossPlatformEvent, onCrossPlatformEvent, useCrossPlatformEvent} from './eventBus';

it('reaches every listener of the name with the payload as it was given', () => {
  const first = jest.fn();
  const second = jest.fn();
  const other = jest.fn();
  const stops = [
    onCrossPlatformEvent('customer:adminFiltersChanged', first),
    onCrossPlatformEvent('customer:adminFiltersChanged', second),
    onCrossPlatformEvent('credit_done', other),
  ];
  emitCrossPlatformEvent('customer:adminFiltersChanged', null);
  stops.forEach(stop => stop());
  emitCrossPlatformEvent('customer:adminFiltersChanged', {date: '2026-01-05'});
  expect([first.mock.calls, second.mock.calls, other.mock.calls]).toEqual([[[null]], [[null]], []]);
});

it('goes on after a listener that fails', () => {
  const error = jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const next = jest.fn();
  const stops = [
    onCrossPlatformEvent('credit_done', () => {
      throw new Error('broken');
    }),
    onCrossPlatformEvent('credit_done', next),
  ];
  emitCrossPlatformEvent('credit_done', {});
  stops.forEach(stop => stop());
  expect(next).toHaveBeenCalledTimes(1);
  expect(error).toHaveBeenCalledTimes(1);
});

it('lets a component hear events while it is mounted, with the values of its last drawing', () => {
  const heard: string[] = [];
  const {rerender, unmount} = renderHook(
    ({chat}: {chat: string}) =>
      useCrossPlatformEvent('sendPrebuildPrompt', ({prompt}) => heard.push(`${chat}: ${prompt}`)),
    {initialProps: {chat: 'A'}},
  );
  emitCrossPlatformEvent('sendPrebuildPrompt', {prompt: '1'});
  rerender({chat: 'B'});
  emitCrossPlatformEvent('sendPrebuildPrompt', {prompt: '2'});
  unmount();
  emitCrossPlatformEvent('sendPrebuildPrompt', {prompt: '3'});
  expect(heard).toEqual(['A: 1', 'B: 2']);
});
