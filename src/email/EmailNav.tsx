import {StyleSheet, View} from 'react-native';
import {useFolderLoad} from './list/useOpenFolder';
import {AccountColumn} from './panel/AccountColumn';
import {MessageColumn} from './panel/MessageColumn';

/** The sidebar's panel: mailboxes with their folders, and beside them the selected folder's messages. */
export function EmailNav() {
  const {loadFolders, isLoadingFolders} = useFolderLoad();
  return (
    <View style={styles.panel}>
      <AccountColumn loadFolders={loadFolders} />
      <MessageColumn isLoadingFolders={isLoadingFolders} />
    </View>
  );
}

const styles = StyleSheet.create({panel: {flex: 1, flexDirection: 'row'}});
