import {StyleSheet, Text} from 'react-native';
import {useStore} from 'zustand';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {DeletionQuestion} from '@/ui/layers/DeletionQuestion';
import type {ListDialogs, ListDialogState} from './listDialogs';

const TEXTS = {
  file: {title: '永久删除文件', question: '删除后，该文件将不可恢复。确认删除吗？'},
  conversation: {title: '永久删除对话', question: '删除后，该对话将不可恢复。确认删除吗？'},
};

const subjectOf = (state: ListDialogState) =>
  state.deleteType === 'file' ? state.fileToDelete : state.conversationToDelete;

export function DeleteDialog({store}: ListDialogs) {
  const {Colors} = useThemeContext();
  const subject = useStore(store, state => (state.isDeleteDialogOpen ? subjectOf(state) : undefined));
  const type = useStore(store, state => state.deleteType);
  const remove = useNavigationContext(workspace =>
    type === 'file' ? workspace.deleteFile : workspace.deleteConversation,
  );

  return (
    <DeletionQuestion
      subject={subject}
      title={TEXTS[type].title}
      formContent={<Text style={[styles.question, {color: Colors.TEXT_1}]}>{TEXTS[type].question}</Text>}
      onDelete={async id => void (await remove(id))}
      onClose={() =>
        store.setState({isDeleteDialogOpen: false, fileToDelete: undefined, conversationToDelete: undefined})
      }
    />
  );
}

const styles = StyleSheet.create({question: {fontSize: 14, lineHeight: 20}});
