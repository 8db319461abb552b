import {isMobile} from '@/core/platform';
import {useStorage} from '@/core/storage/hooks';
import {ThemeProvider} from '@/ui/themed/ThemeProvider';
import * as clients from './clients';
import * as components from './components';
import * as root from './index';
import * as storage from './storage';
import * as utilities from './utilities';

it('passes on from the root every name of the other entries, but for those that it lists itself', () => {
  const others = [clients, components, storage, utilities].flatMap(entry => Object.entries(entry));
  const replaced = others.filter(([name, value]) => Reflect.get(root, name) !== value).map(([name]) => name);
  expect(replaced.sort()).toEqual(['default', 'useAuthActions', 'useAuthStatus']);
});

it('means the right one where two things share a name', () => {
  expect(root.isMobile).toBe(isMobile);
  expect(root.useStorage).toBe(useStorage);
  expect(root.ThemeProvider).toBe(ThemeProvider);
});
