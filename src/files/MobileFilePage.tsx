import {StyleSheet, View} from 'react-native';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {ScreenLayer} from '@/ui/layout/ScreenLayer';
import {MobileFileContent} from './MobileFileContent';
import {MobileFileList} from './MobileFileList';

/** The files in a narrow browser. The list stays under an open file, and so keeps its place and its search. */
export function MobileFilePage() {
  const isFileOpen = useNavigationContext(
    ({mobileNavState, selectedFile}) => mobileNavState.currentView === 'detail' && selectedFile !== null,
  );

  return (
    <View style={styles.page}>
      <ScreenLayer isCovered={isFileOpen}>
        <MobileFileList />
      </ScreenLayer>
      {isFileOpen && <MobileFileContent />}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1}});
