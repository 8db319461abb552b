import type {ComponentProps, ComponentType} from 'react';
import {AllSheets} from './AllSheets';

export const MessageSheets: ComponentType<ComponentProps<typeof AllSheets>> = AllSheets;

/** Only a browser has to fetch them. */
export const preloadMessageSheets = (): void => {};
