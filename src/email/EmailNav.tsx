import {StyleSheet, View} from 'react-native';
import {useResponsive} from '@/ui/responsive';
import {useFolderLoad} from './list/useOpenFolder';
import {AccountColumn} from './panel/AccountColumn';
import {MessageColumn} from './panel/MessageColumn';

/** The sidebar's panel: mailboxes with their folders, and beside them the selected folder's messages. */
export function EmailNav() {
  const {loadFolders, isLoadingFolders} = useFolderLoad();
  // A tablet's window has no room for two columns beside the open mail.
  const isStacked = useResponsive().isTablet;
  return (
    <View style={[styles.panel, !isStacked && styles.sideBySide]}>
      <AccountColumn isStacked={isStacked} loadFolders={loadFolders} />
      <MessageColumn isLoadingFolders={isLoadingFolders} />
    </View>
  );
}

const styles = StyleSheet.create({panel: {flex: 1}, sideBySide: {flexDirection: 'row'}});
