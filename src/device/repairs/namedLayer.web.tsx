import type {PropsWithChildren} from 'react';

/** A browser has the name from the dialog itself. */
export const NamedLayer = ({children}: PropsWithChildren<{label?: string}>) => <>{children}</>;
