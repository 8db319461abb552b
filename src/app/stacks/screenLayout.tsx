import type {ReactElement} from 'react';
import {ScreenBoundary} from '@/ui/ScreenBoundary';

interface Screen {
  navigation: {canGoBack(): boolean; goBack(): void};
  children: ReactElement;
}

/** Gives every screen of a stack a boundary of its own, which leaves the way back. */
export const screenLayout = ({navigation, children}: Screen) => (
  <ScreenBoundary onBack={navigation.canGoBack() ? () => navigation.goBack() : undefined}>
    {children}
  </ScreenBoundary>
);
