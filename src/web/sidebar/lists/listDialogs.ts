import {createStore, type StoreApi} from 'zustand';

type DeleteType = 'conversation' | 'file';

export interface ListDialogState {
  isEditDialogOpen: boolean;
  editingChatId?: number;
  editingChatName: string;
  isDeleteDialogOpen: boolean;
  deleteType: DeleteType;
  conversationToDelete?: number;
  fileToDelete?: number;
}

/** What the lists fill and open the two dialogs with. */
export type ListDialogActions = ReturnType<typeof actionsOf>;

export interface ListDialogs {
  store: StoreApi<ListDialogState>;
  actions: ListDialogActions;
}

const actionsOf = ({setState}: StoreApi<ListDialogState>) => ({
  setEditingChatId: (editingChatId: number) => setState({editingChatId}),
  setEditingChatName: (editingChatName: string) => setState({editingChatName}),
  setEditDialogOpen: (isEditDialogOpen: boolean) => setState({isEditDialogOpen}),
  setConversationToDelete: (conversationToDelete: number) => setState({conversationToDelete}),
  setFileToDelete: (fileToDelete: number) => setState({fileToDelete}),
  setDeleteType: (deleteType: DeleteType) => setState({deleteType}),
  setDeleteDialogOpen: (isDeleteDialogOpen: boolean) => setState({isDeleteDialogOpen}),
});

/** A store of their own, so that typing a name draws the dialog alone. */
export function createListDialogs(): ListDialogs {
  const store = createStore<ListDialogState>(() => ({
    isEditDialogOpen: false,
    editingChatName: '',
    isDeleteDialogOpen: false,
    deleteType: 'file',
  }));
  return {store, actions: actionsOf(store)};
}
