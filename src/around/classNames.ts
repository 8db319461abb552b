import {clsx, type ClassValue} from 'clsx';
import {twMerge} from 'tailwind-merge';

/** Joins class names. Of utility classes for the same style property only the last one stays. */
export const cn = (...names: ClassValue[]): string => twMerge(clsx(names));
