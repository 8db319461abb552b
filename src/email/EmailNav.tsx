import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import type {EmailAccount} from '@/api/email';
import {useEmailContext} from '@/state/email/EmailContext';
import {useResponsive} from '@/ui/responsive';
import {isLowWindow} from '@/ui/useIsCompact';
import {useFolderLoad} from './list/useOpenFolder';
import {AccountColumn} from './panel/AccountColumn';
import {MessageColumn} from './panel/MessageColumn';

/** The sidebar's panel: mailboxes with their folders, and beside them the selected folder's messages. */
export function EmailNav() {
  const {loadFolders, isLoadingFolders} = useFolderLoad();
  const selected = useEmailContext(email => email.selectedEmailAccount);
  const [toUnbind, setToUnbind] = useState<EmailAccount | null>(null);
  // A tablet's window has no room for two columns beside the open mail, and a low one even less for two bands.
  const isStacked = useResponsive(window => window.isTablet && !isLowWindow(window));
  return (
    <View style={[styles.panel, !isStacked && styles.sideBySide]}>
      <AccountColumn {...{isStacked, loadFolders, toUnbind, setToUnbind}} />
      <MessageColumn isLoadingFolders={isLoadingFolders} onUnbind={() => setToUnbind(selected)} />
    </View>
  );
}

const styles = StyleSheet.create({panel: {flex: 1}, sideBySide: {flexDirection: 'row'}});
