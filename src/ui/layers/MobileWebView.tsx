import X from 'lucide-react-native/icons/x';
import {useState} from 'react';
import {
  ActivityIndicator,
  KeyboardAvoidingView,
  StyleSheet,
  Text,
  TouchableOpacity,
  View,
} from 'react-native';
import {EmbeddedPage} from '@/device/views/EmbeddedPage';
import {useThemeContext} from '../ColorThemeProvider';
import {BlurViewWrapper} from '../layout/BlurViewWrapper';
import {ms} from '../tokens';
import {useInsets} from '../useInsets';
import {ModalLayer} from './ModalLayer';

interface MobileWebViewProps {
  visible: boolean;
  onClose: () => void;
  url: string;
  /** Without one the header shows the page's own title. */
  title?: string;
}

/** One web page over the whole screen. Every opening loads it afresh. */
export function MobileWebView(props: MobileWebViewProps) {
  return (
    <ModalLayer
      visible={props.visible}
      animationType="slide"
      label="网页浏览"
      onRequestClose={() => props.onClose()}
    >
      <Page {...props} />
    </ModalLayer>
  );
}

function Page({onClose, url, title}: MobileWebViewProps) {
  const {Colors} = useThemeContext();
  const {top, bottom} = useInsets();
  const [isLoading, setIsLoading] = useState(true);
  const [pageTitle, setPageTitle] = useState('');

  return (
    <KeyboardAvoidingView behavior="padding" style={[styles.modalContainer, {backgroundColor: Colors.BG_1}]}>
      <BlurViewWrapper tint="light" intensity={999} style={{paddingTop: top, zIndex: 20}}>
        <View style={styles.header}>
          <TouchableOpacity
            accessibilityRole="button"
            aria-label="关闭"
            style={styles.closeButton}
            onPress={() => onClose()}
          >
            <X size={ms(24)} color={Colors.TEXT_1} />
          </TouchableOpacity>
          <Text role="heading" numberOfLines={1} style={[styles.headerTitle, {color: Colors.TEXT_1}]}>
            {title || pageTitle}
          </Text>
        </View>
      </BlurViewWrapper>
      <View testID="web-page" style={[styles.webViewContainer, {marginBottom: bottom}]}>
        <EmbeddedPage
          source={{uri: url}}
          label={title || pageTitle || '网页'}
          style={[styles.webView, {backgroundColor: Colors.BG_1}]}
          onLoadStart={() => setIsLoading(true)}
          onLoadEnd={() => setIsLoading(false)}
          onNavigation={page => {
            if (page.title) setPageTitle(page.title);
          }}
        />
        {isLoading && (
          <View
            style={[styles.loadingContainer, {backgroundColor: Colors.BG_1}]}
            role="status"
            aria-label="加载中"
          >
            <ActivityIndicator size="large" color={Colors.BRAND_1} />
          </View>
        )}
      </View>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  modalContainer: {flex: 1},
  header: {height: 45, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16},
  // A glyph in a square of 32 that can be hit within 44.
  closeButton: {
    width: ms(44),
    height: ms(44),
    margin: ms(-6),
    borderRadius: ms(22),
    alignItems: 'center',
    justifyContent: 'center',
    zIndex: 1,
  },
  headerTitle: {
    position: 'absolute',
    left: 0,
    right: 0,
    paddingHorizontal: 48,
    textAlign: 'center',
    fontSize: 16,
    fontWeight: '600',
    pointerEvents: 'none',
  },
  webViewContainer: {flex: 1},
  webView: {flex: 1},
  loadingContainer: {...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center'},
});
