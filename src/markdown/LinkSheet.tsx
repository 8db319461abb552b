import {useState} from 'react';
import {ActivityIndicator, Pressable, StyleSheet, Text, View} from 'react-native';
import {EmbeddedPage} from '@/device/views/EmbeddedPage';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {useInsets} from '@/ui/useInsets';

interface LinkSheetProps {
  /** The address to show; null while the sheet is closed. */
  url: string | null;
  onClose: () => void;
}

/** Shows a link's page over the whole screen, under its address. */
export function LinkSheet({url, onClose}: LinkSheetProps) {
  return (
    <ModalLayer visible={url !== null} animationType="slide" label="网页浏览" onRequestClose={onClose}>
      {url !== null && <Page url={url} onClose={onClose} />}
    </ModalLayer>
  );
}

function Page({url, onClose}: {url: string; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const {top, bottom} = useInsets();
  const [isLoading, setIsLoading] = useState(true);
  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_1, paddingTop: top, paddingBottom: bottom}]}>
      <View style={[styles.header, {borderBottomColor: Colors.BORDER_1}]}>
        <Pressable
          role="button"
          onPress={onClose}
          style={({pressed}) => [styles.close, pressed && styles.pressed]}
        >
          <Text style={[styles.closeText, {color: Colors.LINK_1}]}>关闭</Text>
        </Pressable>
        <Text numberOfLines={1} style={[styles.address, {color: Colors.TEXT_2}]}>
          {url}
        </Text>
      </View>
      <View style={styles.content}>
        <EmbeddedPage
          source={{uri: url}}
          label={url}
          style={styles.content}
          onLoadEnd={() => setIsLoading(false)}
        />
        {isLoading && (
          <View style={styles.loading} role="status" aria-label="加载中">
            <ActivityIndicator size="large" color={Colors.BRAND_1} />
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  header: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  close: {height: 48, justifyContent: 'center', paddingHorizontal: 16},
  pressed: {opacity: 0.5},
  closeText: {fontSize: 16},
  address: {flex: 1, fontSize: 14, paddingRight: 16},
  content: {flex: 1},
  loading: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
