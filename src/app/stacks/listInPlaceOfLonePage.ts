import type {NavigationProp, NavigationState, ParamListBase} from '@react-navigation/native';
import type {MobileRouteName} from '@/navigation/mobileRoutes';

interface Screen {
  navigation: Pick<NavigationProp<ParamListBase>, 'reset'> & {getState(): NavigationState};
}

/**
 * The `screenListeners` of a tab's stack. Another tab can open a page in it before its list was ever seen.
 * Nothing lies under that page then, and nobody could get past it: once the tab is left, the list takes its place.
 */
export const listInPlaceOfLonePage =
  (list: MobileRouteName) =>
  ({navigation}: Screen) => ({
    blur() {
      const {routes} = navigation.getState();
      if (routes.length === 1 && routes[0]?.name !== list)
        navigation.reset({index: 0, routes: [{name: list}]});
    },
  });
