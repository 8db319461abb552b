import {act, renderHook} from '@testing-library/react-native';
import type {ComponentProps, PropsWithChildren} from 'react';
import {NavigationContext} from './navigatorContexts';
import {useWhileInFront} from './useWhileInFront';

type Screen = ComponentProps<typeof NavigationContext.Provider>['value'];

it('runs while its screen is in front, and draws nothing for it', () => {
  const listeners: Record<string, () => void> = {};
  const screen = {
    isFocused: () => true,
    addListener: (event: string, listener: () => void) => {
      listeners[event] = listener;
      return () => delete listeners[event];
    },
  } as unknown as Screen;
  const log: string[] = [];
  const start = () => {
    log.push('start');
    return () => void log.push('end');
  };
  const {unmount} = renderHook(
    () => {
      log.push('draw');
      useWhileInFront(start);
    },
    {
      wrapper: ({children}: PropsWithChildren) => (
        <NavigationContext.Provider value={screen}>{children}</NavigationContext.Provider>
      ),
    },
  );
  for (const event of ['focus', 'blur', 'focus'] as const) act(() => listeners[event]?.());
  unmount();
  expect(log).toEqual(['draw', 'start', 'end', 'start', 'end']);
  expect(listeners).toEqual({});
});
