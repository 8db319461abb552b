import {createContext, useContext, type PropsWithChildren} from 'react';
import {isPureWeb} from '@/core/platform';
import {useDesktopUpdate, type DesktopUpdate} from './useDesktopUpdate';

const DesktopUpdateContext = createContext<DesktopUpdate | null>(null);

/** The desktop shell's own update; null in a browser and on the phone. */
export const useShellUpdate = () => useContext(DesktopUpdateContext);

/** Follows the update once, in every width of the window. Its progress draws only what shows it. */
export function DesktopUpdateProvider({children}: PropsWithChildren) {
  const update = useDesktopUpdate();
  return (
    <DesktopUpdateContext.Provider value={isPureWeb() ? null : update}>
      {children}
    </DesktopUpdateContext.Provider>
  );
}
