import {createStore} from 'zustand/vanilla';
import {useStore} from 'zustand';

/** Whether the last request found a way out, as the app's own requests and its look at the network tell. */
const connection = createStore(() => ({isOffline: false}));

export function noteConnection(isOffline: boolean): void {
  if (connection.getState().isOffline !== isOffline) connection.setState({isOffline});
}

export const isOfflineNow = (): boolean => connection.getState().isOffline;

/** Tells of each change until the result is called. */
export const watchConnection = (listener: (isOffline: boolean) => void): (() => void) =>
  connection.subscribe(({isOffline}) => listener(isOffline));

export const useIsOffline = (): boolean => useStore(connection, state => state.isOffline);
