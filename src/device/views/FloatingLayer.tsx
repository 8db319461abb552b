import type {PropsWithChildren, ReactNode} from 'react';

/** Only a pointer can open something without a press, and a phone has none. */
export function FloatingLayer(_props: PropsWithChildren): ReactNode {
  return null;
}
