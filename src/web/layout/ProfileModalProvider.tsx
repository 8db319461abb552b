import {createContext, useState, type PropsWithChildren} from 'react';
import {createStore, type StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';

interface ProfileModal {
  isProfileModalOpen: boolean;
  openProfileModal(): void;
  closeProfileModal(): void;
}

const ProfileModalContext = createContext<StoreApi<ProfileModal> | null>(null);

export const useProfileModal = createAccessor(
  ProfileModalContext,
  'useProfileModal must be used within a ProfileModalProvider',
);

const createProfileModalStore = () =>
  createStore<ProfileModal>(set => ({
    isProfileModalOpen: false,
    openProfileModal: () => set({isProfileModalOpen: true}),
    closeProfileModal: () => set({isProfileModalOpen: false}),
  }));

/** The frame draws the settings dialog, and the user menu deep inside it opens it. */
export function ProfileModalProvider({children}: PropsWithChildren) {
  const [store] = useState(createProfileModalStore);
  return <ProfileModalContext.Provider value={store}>{children}</ProfileModalContext.Provider>;
}
