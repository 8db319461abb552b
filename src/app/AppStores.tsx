import type {PropsWithChildren} from 'react';
import {SessionStores} from './SessionStores';
import {UserStores} from './UserStores';

/** The stores of a root that holds all of them from its start. */
export const AppStores = ({children}: PropsWithChildren) => (
  <SessionStores>
    <UserStores>{children}</UserStores>
  </SessionStores>
);
