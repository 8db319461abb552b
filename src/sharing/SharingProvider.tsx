import {useState, type PropsWithChildren} from 'react';
import {createStore} from 'zustand';
import {SharingContext, type SharingContextValue} from './SharingContext';

export {useSharingContext} from './SharingContext';

const createSharingStore = () =>
  createStore<SharingContextValue>(set => ({
    chatSharingMode: false,
    setChatSharingMode: chatSharingMode => set({chatSharingMode}),
  }));

/** Holds what the screens share about sharing. */
export function SharingProvider({children}: PropsWithChildren) {
  const [store] = useState(createSharingStore);
  return <SharingContext.Provider value={store}>{children}</SharingContext.Provider>;
}
