import {isMobile} from '@/core/platform';
import {useStorage} from '@/core/storage/hooks';
import {ThemeProvider} from '@/ui/themed/ThemeProvider';
import * as components from './components';
import * as root from './index';

it('passes all 202 names of the components entry on from the root', () => {
  expect(Object.values(components).filter(value => value !== undefined)).toHaveLength(202);
  for (const [name, value] of Object.entries(components)) {
    expect([name, Reflect.get(root, name) === value]).toEqual([name, true]);
  }
});

it('means the right one where two things share a name', () => {
  expect(root.isMobile).toBe(isMobile);
  expect(root.useStorage).toBe(useStorage);
  expect(root.ThemeProvider).toBe(ThemeProvider);
});
