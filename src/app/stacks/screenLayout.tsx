import type {ReactElement} from 'react';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from '@/ui/layout/GeneralMobileHeader';
import {ScreenBoundary} from '@/ui/ScreenBoundary';

interface Screen {
  navigation: {canGoBack(): boolean; goBack(): void};
  children: ReactElement;
}

/** Gives every screen of a stack a boundary of its own, which leaves the way back. */
export const screenLayout = ({navigation, children}: Screen) => (
  <ScreenBoundary
    header={
      navigation.canGoBack() && (
        <GeneralMobileHeader
          blur={false}
          minHeight={TAB_HEADER_HEIGHT}
          onBackPress={() => navigation.goBack()}
        />
      )
    }
  >
    {children}
  </ScreenBoundary>
);
