import {useSimpleNavigation, type SimpleNavigation} from '@/navigation/simpleNavigation';

type Moves = Omit<SimpleNavigation, 'setAdapter' | 'isReady' | 'currentRoutePath'>;

const STAND_BY: Moves = {
  navigate: (target, options) => console.log(`Navigate to: ${target}`, options),
  goBack: () => console.log('Go back'),
  canGoBack: () => true,
  getCurrentRoute: () => '',
  getCurrentParams: () => ({}),
  isCurrentRoute: route => route === '',
};

/** The path navigation, or where there is none one that only logs and never warns. */
export const usePlatformNavigation = (): Moves =>
  useSimpleNavigation(router => (router.isReady ? router : STAND_BY));
