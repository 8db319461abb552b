import {StyleSheet, View} from 'react-native';
import {useOutOfReach} from '@/device/repairs/hiddenPage';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {MobileFileContent} from './MobileFileContent';
import {MobileFileList} from './MobileFileList';

/** The files in a narrow browser. The list stays under an open file, and so keeps its place and its search. */
export function MobileFilePage() {
  const isFileOpen = useNavigationContext(
    ({mobileNavState, selectedFile}) => mobileNavState.currentView === 'detail' && selectedFile !== null,
  );
  const outOfReach = useOutOfReach(isFileOpen);
  return (
    <View style={styles.page}>
      <View aria-hidden={isFileOpen} {...outOfReach} style={styles.page}>
        <MobileFileList />
      </View>
      {isFileOpen && <MobileFileContent />}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1}});
