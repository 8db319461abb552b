import type {PropsWithChildren} from 'react';
import {CompactAppLayout} from './layout/CompactAppLayout';

/** What stands around every page of a signed-in user. */
export function SignedInFrame({children}: PropsWithChildren) {
  return <CompactAppLayout>{children}</CompactAppLayout>;
}
