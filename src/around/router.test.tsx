import {act, renderHook} from '@testing-library/react-native';
import {SimpleNavigationContext} from '@/navigation/simpleNavigation';
import {muteConsole} from '@/testing/muteConsole';
import * as routing from './router';

it('shows the screens a router that was made outside', () => {
  muteConsole();
  const router = routing.createSimpleRouter(routing.createSimpleMobileRouteConfig());
  const navigation = routing.createNavigationStore(router);
  const {result} = renderHook(() => routing.useSimpleNavigation(), {
    wrapper: ({children}) => (
      <SimpleNavigationContext.Provider value={navigation}>{children}</SimpleNavigationContext.Provider>
    ),
  });
  act(() => result.current.navigate('/file'));
  expect([result.current.currentRoutePath, router.getCurrentRoute()]).toEqual(['/file', '/file']);
});
