import {createContext} from 'react';

type Toolkit = Pick<
  typeof import('@react-navigation/native'),
  'NavigationContext' | 'NavigationContainerRefContext'
>;

/**
 * The navigator around a screen. The web build has none, and asking the toolkit for these two would bring all of it
 * into every page. The condition is written out, so that the bundler drops the other branch.
 */
export const {NavigationContext, NavigationContainerRefContext}: Toolkit =
  process.env.EXPO_PUBLIC_APP_FORM === 'web'
    ? {NavigationContext: createContext(undefined), NavigationContainerRefContext: createContext(undefined)}
    : require('@react-navigation/native');
