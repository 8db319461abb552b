import {useMemo, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useOutOfReach} from '@/device/repairs/hiddenPage';
import {useIsCompact} from '@/ui/useIsCompact';
import {EmailDetail} from './EmailDetail';
import {EmailList} from './EmailList';
import {EmailManagement} from './EmailManagement';

const SCREENS = {EmailDetail, EmailManagement};

/** In a wide window the open mail alone: mailboxes and lists stand in the sidebar. */
export function EmailPage() {
  return useIsCompact() ? <NarrowEmailPage /> : <EmailDetail />;
}

/** The list stays under the other two screens, and so keeps its place. */
function NarrowEmailPage() {
  const [route, setRoute] = useState<keyof typeof SCREENS>();
  const navigation = useMemo(() => ({navigate: setRoute, goBack: () => setRoute(undefined)}), []);
  const Screen = route && SCREENS[route];
  const outOfReach = useOutOfReach(!!Screen);
  return (
    <View style={styles.page}>
      <View {...outOfReach} style={styles.page}>
        <EmailList navigation={navigation} />
      </View>
      {Screen && (
        <View style={StyleSheet.absoluteFill}>
          <Screen navigation={navigation} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1}});
