import {createContext, useContext} from 'react';

/** True around what is drawn for a picture. */
export const CaptureContext = createContext(false);

/** Whether the caller is drawn for a picture. Nothing can be scrolled or pressed there, so all has to be in sight. */
export const useIsCaptured = () => useContext(CaptureContext);
