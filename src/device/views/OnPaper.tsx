import type {ComponentType, PropsWithChildren} from 'react';

/** Shows its content in print only, and there in place of the views after it. Phones print files, not screens. */
export const OnPaper: ComponentType<PropsWithChildren> = () => null;
