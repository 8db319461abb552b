import type {PropsWithChildren} from 'react';

/** On a phone the system itself takes the screens of the other tabs off the window. */
export const TabLayer = ({children}: PropsWithChildren) => children;
