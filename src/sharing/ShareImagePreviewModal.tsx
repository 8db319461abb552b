import {Image} from 'expo-image';
import {ScrollView, StyleSheet, Text, useWindowDimensions, View} from 'react-native';
import {clamp} from '@/core/clamp';
import {isWebAndDesktop} from '@/core/platform';
import {useAnswer} from '@/core/useAnswer';
import {measurePicture} from '@/device/views/Picture';
import type {ChatMessage} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {StatusLine} from '@/ui/states/StatusLine';
import {useIsCompact} from '@/ui/useIsCompact';
import {OutgoingMessages} from './OutgoingMessages';

interface ShareImagePreviewModalProps {
  visible: boolean;
  /** Local address of the picture. */
  imageUri: string | null;
  /** What it shows. */
  messages: readonly ChatMessage[];
  saving: boolean;
  onClose: () => void;
  onSave: () => unknown;
}

/** Shows the picture of the chosen messages before it is saved. */
export function ShareImagePreviewModal({
  visible,
  imageUri,
  messages,
  saving,
  onClose,
  onSave,
}: ShareImagePreviewModalProps) {
  const isSheet = useIsCompact();
  return (
    <GeneralModal
      visible={visible}
      onClose={onClose}
      type="form"
      title="分享图片预览"
      cancelText="取消"
      confirmText="保存"
      confirmDisabled={!imageUri || saving}
      onConfirm={onSave}
      fromBottom={isSheet}
      animationType={isSheet ? 'slide' : 'fade'}
      width="100%"
      maxWidth={720}
      maxHeight="90%"
      disableContentTouchDismiss
      formContent={<Preview imageUri={imageUri} messages={messages} saving={saving} />}
    />
  );
}

function Preview({
  imageUri,
  messages,
  saving,
}: Pick<ShareImagePreviewModalProps, 'imageUri' | 'messages' | 'saving'>) {
  const {Colors} = useThemeContext();
  const window = useWindowDimensions();
  const {data: size} = useAnswer(imageUri, imageUri !== null && (() => measurePicture(imageUri)));
  const shape = size && size.height / size.width;
  const width = clamp(Math.floor(window.width * 0.88), 240, 640);
  const areaHeight = clamp(Math.floor(window.height * 0.42), 260, 500);
  const small = [styles.small, {color: Colors.TEXT_2}];

  return (
    <View style={styles.column}>
      <Text style={small}>
        {isWebAndDesktop() ? '保存后，图片在下载文件夹中。' : '保存将把图片写入系统相册（需要相册权限）。'}
      </Text>
      <OutgoingMessages messages={messages} />
      <ScrollView
        nestedScrollEnabled
        style={[styles.area, {height: areaHeight, backgroundColor: Colors.BG_3}]}
        contentContainerStyle={styles.picture}
        showsVerticalScrollIndicator={false}
      >
        {imageUri && !!shape && (
          <Image
            key={imageUri}
            source={imageUri}
            contentFit="contain"
            accessibilityLabel="Share preview"
            alt="Stitched chat share preview"
            style={[styles.rounded, {width, height: Math.max(1, Math.round(shape * width))}]}
          />
        )}
        {imageUri && !shape && (
          <StatusLine isBusy isStacked text="正在解析图片尺寸..." fontSize={12} style={styles.placeholder} />
        )}
      </ScrollView>
      {saving && <Text style={[small, styles.centered]}>正在保存…</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  column: {gap: 12},
  small: {fontSize: 12, lineHeight: 18},
  centered: {textAlign: 'center'},
  area: {flexGrow: 0, borderRadius: 12},
  picture: {flexGrow: 1, alignItems: 'center', paddingVertical: 8},
  rounded: {borderRadius: 12, overflow: 'hidden'},
  placeholder: {height: 220},
});
