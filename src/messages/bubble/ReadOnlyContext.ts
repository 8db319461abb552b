import {createContext} from 'react';

/** True around a message that can only be read: nothing in it answers the assistant or fills the composer. */
export const ReadOnlyContext = createContext(false);
