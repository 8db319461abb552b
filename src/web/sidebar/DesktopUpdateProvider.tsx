import {createContext, type PropsWithChildren} from 'react';
import {useDesktopUpdate, type DesktopUpdate} from '@/core/desktopUpdate/useDesktopUpdate';

export const DesktopUpdateContext = createContext<DesktopUpdate | null>(null);

/** Follows the update once for the rail's entry and the card. Its progress draws these two again, and no list. */
export function DesktopUpdateProvider({children}: PropsWithChildren) {
  return <DesktopUpdateContext.Provider value={useDesktopUpdate()}>{children}</DesktopUpdateContext.Provider>;
}
