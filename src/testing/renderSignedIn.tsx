import {act, render} from '@testing-library/react-native';
import type {ReactElement} from 'react';
import {AuthProvider} from '@/core/session/AuthProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {signIn} from './testServer';
import {settle} from './testWorkspace';

/** Draws a screen for the user "u1" with the token "T1", once the workspace has made its first loads. */
export async function renderSignedIn(view: ReactElement): Promise<void> {
  await signIn('T1');
  render(
    <ColorThemeProvider>
      <AuthProvider>
        <NavigationProvider>{view}</NavigationProvider>
      </AuthProvider>
    </ColorThemeProvider>,
  );
  await act(settle);
  await act(settle);
}
