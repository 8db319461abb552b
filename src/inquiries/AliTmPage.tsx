import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {palette} from '@/ui/tokens';
import {useIsPageCompact} from '@/ui/layers/coveredPage';
import {NarrowInquiries} from './page/NarrowInquiries';
import {useChatOverPage} from './page/useChatOverPage';
import {useIsSyncing} from './page/useIsSyncing';
import {WideInquiries} from './page/WideInquiries';

/** The inbox at its address. A wide window has the list of conversations in its sidebar. */
function AliTmPageContent() {
  const isCompact = useIsPageCompact();
  const isSyncing = useIsSyncing();
  const chat = useChatOverPage();
  return (
    <View style={styles.page}>
      {isSyncing && <SyncWait />}
      {/* Stays while the wait shows, and so keeps its panels and what was typed. */}
      <View style={isSyncing ? styles.hidden : styles.page}>
        {isCompact ? <NarrowInquiries {...chat} /> : <WideInquiries {...chat} />}
      </View>
    </View>
  );
}

/** The route's entry sees to the sign-in. */
export {AliTmPageContent as AliTmGuardedPage, AliTmPageContent as AliTmPage};

function SyncWait() {
  const {Colors} = useThemeContext();
  return (
    <View role="status" aria-busy style={[styles.page, styles.wait]}>
      <ActivityIndicator size="large" color={Colors.ALI_1} />
      <Text style={[styles.title, {color: Colors.TEXT_1}]}>正在同步国际站会话数据...</Text>
      <Text style={[styles.hint, {color: Colors.TEXT_2}]}>请稍候，需要一些时间来同步数据</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  hidden: {display: 'none'},
  wait: {alignItems: 'center', justifyContent: 'center', gap: 8, padding: 24},
  title: {marginTop: 12, fontSize: 18, lineHeight: 26, fontWeight: '600', textAlign: 'center'},
  hint: {fontSize: 14, lineHeight: 20, textAlign: 'center'},
});
