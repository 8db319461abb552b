import {ScrollView, StyleSheet, View} from 'react-native';
import type {DocumentationKey} from '@/api/documentation';
import {printedWhole} from '@/device/repairs/printing';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {LeftReturn} from '@/ui/icons';
import {useInsets} from '@/ui/useInsets';
import type {MobileNavigation} from '@/navigation/navigate';
import {palette} from '@/ui/tokens';
import {DocumentText} from './DocumentText';

export interface DocumentPageProps {
  /** Names the document on the backend. */
  documentKey: DocumentationKey;
  title: string;
  /** Where back leads in a browser, which has no stack of screens. */
  pathBehind: string;
  navigation?: MobileNavigation;
  /** For a caller that shows the page in its own place. */
  onBack?: () => void;
}

/** One of the service's legal texts, as a page of the phone. */
export function DocumentPage({documentKey, title, pathBehind, navigation, onBack}: DocumentPageProps) {
  const {bottom} = useInsets();
  const openPath = useSimpleNavigation(router => router.navigate);
  const goBack = () => (navigation ? navigation.goBack() : openPath(pathBehind));

  return (
    <View style={styles.page}>
      <GeneralMobileHeader
        title={title}
        backIcon={<LeftReturn />}
        onBackPress={onBack ?? goBack}
        titleStyle={styles.title}
      />
      <ScrollView
        {...printedWhole}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.body, {paddingBottom: 16 + bottom}]}
      >
        <DocumentText documentKey={documentKey} />
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  title: {fontSize: 18, fontWeight: '600'},
  body: {flexGrow: 1, width: '100%', maxWidth: 840, alignSelf: 'center', padding: 16},
});
