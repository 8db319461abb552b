import {Image} from 'expo-image';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import X from 'lucide-react-native/icons/x';
import {memo} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {objectAddress} from '@/core/request/objectPath';
import type {ComposerImage} from '@/state/chat/writing';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {colorToken, ms, palette} from '@/ui/tokens';

const FAILED_COLOR = '#FF4D4F';

type ComposerImagesProps = {
  images: ComposerImage[];
  /** Nothing is typed yet, and without a question they can't be sent. */
  needsText: boolean;
  onRemove: (position: number) => void;
  onRetry: (key: string) => void;
};

/** The images that go with the next question. */
export const ComposerImages = memo(function ComposerImages({
  images,
  needsText,
  onRemove,
  onRetry,
}: ComposerImagesProps) {
  if (images.length === 0) return null;
  return (
    <View style={styles.column}>
      <View style={styles.row}>
        {images.map(({key, uri, localUri, uploadStatus}, position) => (
          <View key={key} style={styles.tile}>
            <View style={[styles.frame, uploadStatus === 'failed' && styles.failedFrame]}>
              <Image
                accessibilityLabel={`图片 ${position + 1}`}
                source={{uri: uri || (objectAddress('public', key) ?? undefined)}}
                placeholder={{uri: localUri}}
                placeholderContentFit="cover"
                contentFit="cover"
                style={styles.image}
              />
              {uploadStatus === 'uploading' && (
                <View style={styles.veil} accessible role="progressbar" accessibilityLabel="图片上传中">
                  <ActivityIndicator color={palette.white} />
                </View>
              )}
              {uploadStatus === 'failed' && (
                <GeneralPressable
                  hoverType="opacity"
                  style={[styles.veil, styles.failedVeil]}
                  accessibilityLabel="上传失败，请重试"
                  onPress={() => onRetry(key)}
                >
                  <RotateCw size={ms(20)} color={FAILED_COLOR} />
                  <Text style={styles.failedText}>{'上传失败\n  请重试'}</Text>
                </GeneralPressable>
              )}
            </View>
            <GeneralPressable
              hoverType="opacity"
              style={styles.remove}
              accessibilityLabel={`移除图片 ${position + 1}`}
              onPress={() => onRemove(position)}
            >
              <View style={styles.removeMark}>
                <X size={12} strokeWidth={2.5} color={palette.white} />
              </View>
            </GeneralPressable>
          </View>
        ))}
      </View>
      {needsText && <Text style={styles.hint}>写下问题后，图片才能一起发送</Text>}
    </View>
  );
});

const styles = StyleSheet.create({
  column: {gap: 6},
  hint: {fontSize: ms(12), lineHeight: ms(18), color: palette.text_2},
  row: {flexDirection: 'row', alignItems: 'flex-start', gap: 8, paddingTop: 6},
  // Three of them stay in one row on a narrow phone.
  tile: {flexShrink: 1, width: 100},
  frame: {
    aspectRatio: 1,
    borderRadius: 12,
    overflow: 'hidden',
    backgroundColor: palette.bg_3,
  },
  failedFrame: {borderWidth: 1, borderColor: FAILED_COLOR},
  image: StyleSheet.absoluteFill,
  veil: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    backgroundColor: 'rgba(0, 0, 0, 0.45)',
  },
  failedVeil: {backgroundColor: 'rgba(255, 255, 255, 0.85)'},
  failedText: {fontSize: ms(12), lineHeight: ms(16), color: FAILED_COLOR, fontWeight: '500'},
  // The mark sits on the corner, its target reaches inwards.
  remove: {position: 'absolute', top: -6, right: -6, width: 36, height: 36, alignItems: 'flex-end'},
  removeMark: {
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colorToken.light.chat_image_delete,
  },
});
