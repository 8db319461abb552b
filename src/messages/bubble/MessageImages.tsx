import {memo, useEffect, useState} from 'react';
import {
  ScrollView,
  StyleSheet,
  Text,
  View,
  type ImageStyle,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import type {ChatFile} from '@/state/chat/types';
import {objectAddress} from '@/core/request/objectPath';
import {Picture} from '@/device/views/Picture';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useResponsive} from '@/ui/responsive';
import {lazyComponent} from '@/ui/lazyComponent';

const ImagePreviewModal = lazyComponent(
  async () => (await import('@/markdown/ImagePreviewModal')).ImagePreviewModal,
  {Waiting: () => null},
);

interface MessageImageProps {
  uri: string;
  imageStyle?: StyleProp<ImageStyle>;
  errorContainerStyle?: StyleProp<ViewStyle>;
  errorTextStyle?: StyleProp<TextStyle>;
}

/** A small picture, or a word in its place once it could not be loaded. */
export function MessageImage({uri, imageStyle, errorContainerStyle, errorTextStyle}: MessageImageProps) {
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed || !uri) {
    return (
      <View style={errorContainerStyle}>
        <Text style={errorTextStyle}>图片加载失败</Text>
      </View>
    );
  }
  return <Picture source={{uri}} contentFit="cover" style={imageStyle} onError={() => setHasFailed(true)} />;
}

interface MessageImagesProps {
  files: ChatFile[];
  /** False in a picture, where nothing can be pressed or scrolled. */
  canOpen: boolean;
}

export const MessageImages = memo(function MessageImages({files, canOpen}: MessageImagesProps) {
  const {Colors} = useThemeContext();
  const isMobile = useResponsive(screen => screen.isMobile);
  const [shown, setShown] = useState<string>();
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => ImagePreviewModal.preload(), []);

  const pictures = files.filter(Boolean).map(({key}, position) => {
    const address = objectAddress('public', key ?? '') ?? '';
    return (
      <GeneralPressable
        key={position}
        hoverType="opacity"
        accessibilityLabel={`查看图片 ${position + 1}`}
        disabled={!canOpen}
        disabledOpecity={1}
        onPress={() => {
          setShown(address);
          setIsOpen(true);
        }}
      >
        <MessageImage
          uri={address}
          imageStyle={styles.picture}
          errorContainerStyle={[styles.picture, styles.failed, {backgroundColor: Colors.BG_3}]}
          errorTextStyle={[styles.failure, {color: Colors.TEXT_2}]}
        />
      </GeneralPressable>
    );
  });
  if (!canOpen) return <View style={[styles.row, styles.wrapped]}>{pictures}</View>;
  return (
    <>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.scroller}
        contentContainerStyle={styles.row}
      >
        {pictures}
      </ScrollView>
      {shown !== undefined && (
        <ImagePreviewModal
          visible={isOpen}
          imageUrl={shown}
          onClose={() => setIsOpen(false)}
          isMobile={isMobile}
        />
      )}
    </>
  );
});

const styles = StyleSheet.create({
  scroller: {flexGrow: 0, maxWidth: '100%'},
  row: {flexDirection: 'row', gap: 8},
  wrapped: {flexWrap: 'wrap', justifyContent: 'flex-end'},
  picture: {width: 100, height: 100, borderRadius: 8},
  failed: {alignItems: 'center', justifyContent: 'center'},
  failure: {fontSize: 12},
});
