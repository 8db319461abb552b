import {StyleSheet, Text} from 'react-native';
import {useStore} from 'zustand';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {DeletionDialog} from '@/ui/layers/DeletionDialog';
import type {ListDialogs, ListDialogState} from './listDialogs';

const TEXTS = {
  file: {title: '永久删除文件', question: '删除后，该文件将不可恢复。确认删除吗？'},
  conversation: {title: '永久删除对话', question: '删除后，该对话将不可恢复。确认删除吗？'},
};

const subjectOf = (state: ListDialogState) =>
  state.deleteType === 'file' ? state.fileToDelete : state.conversationToDelete;

export function DeleteDialog({store}: ListDialogs) {
  const {Colors} = useThemeContext();
  const isOpen = useStore(store, state => state.isDeleteDialogOpen);
  const type = useStore(store, state => state.deleteType);
  const remove = useNavigationContext(workspace =>
    type === 'file' ? workspace.deleteFile : workspace.deleteConversation,
  );

  const close = () =>
    store.setState({isDeleteDialogOpen: false, fileToDelete: undefined, conversationToDelete: undefined});

  async function confirm() {
    const id = subjectOf(store.getState());
    if (id === undefined) return;
    await remove(id);
    // It may have been closed meanwhile, and opened for another row.
    if (subjectOf(store.getState()) === id) close();
  }

  return (
    <DeletionDialog
      visible={isOpen}
      onClose={close}
      title={TEXTS[type].title}
      formContent={<Text style={[styles.question, {color: Colors.TEXT_1}]}>{TEXTS[type].question}</Text>}
      cancelText="取消"
      confirmText="确认"
      onConfirm={confirm}
    />
  );
}

const styles = StyleSheet.create({question: {fontSize: 14, lineHeight: 20}});
