import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import type {DocumentationKey} from '@/api/documentation';
import {ROUTES} from '@/core/constants';
import {printedWhole} from '@/device/repairs/printing';
import {useGoBack} from '@/navigation/useGoBack';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {Card} from '@/ui/themed/Card';
import {palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {DocumentText} from './DocumentText';

interface WebDocumentPageProps {
  documentKey: DocumentationKey;
  title: string;
  /** Without it the arrow leads back, or to the sign-in from a page that was opened by its address. */
  onBack?: () => void;
}

/** One of the service's legal texts at its own address, for anybody to read. */
export function WebDocumentPage({documentKey, title, onBack}: WebDocumentPageProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const goBack = useGoBack();

  return (
    <View style={styles.page}>
      <View style={[styles.header, {borderBottomColor: Colors.BORDER_1}]}>
        <IconButton size={40} aria-label="返回" onPress={onBack ?? (() => goBack(ROUTES.LOGIN))}>
          <ChevronLeft size={24} color={Colors.TEXT_1} />
        </IconButton>
        <Text role="heading" numberOfLines={1} style={[styles.title, {color: Colors.TEXT_1}]}>
          {title}
        </Text>
      </View>
      <ScrollView
        {...printedWhole}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{padding: isCompact ? 12 : 32}}
      >
        <Card style={[styles.card, {borderColor: Colors.BORDER_2, padding: isCompact ? 16 : 48}]}>
          <DocumentText documentKey={documentKey} />
        </Card>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  header: {
    height: 56,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 8,
    // As much as the arrow takes, so that the title stands in the middle of the whole bar.
    paddingRight: 48,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  title: {flex: 1, fontSize: 18, lineHeight: 26, fontWeight: '600', textAlign: 'center'},
  card: {width: '100%', maxWidth: 840, alignSelf: 'center', borderRadius: 16, backgroundColor: palette.bg_1},
});
