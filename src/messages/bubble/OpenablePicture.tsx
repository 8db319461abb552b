import {useEffect, useState} from 'react';
import {StyleSheet, Text, View, type ImageStyle, type StyleProp, type ViewStyle} from 'react-native';
import {Picture} from '@/device/views/Picture';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {lazyComponent} from '@/ui/lazyComponent';
import {useResponsive} from '@/ui/responsive';

const ImagePreviewModal = lazyComponent(
  async () => (await import('@/markdown/ImagePreviewModal')).ImagePreviewModal,
  {Waiting: () => null},
);

interface SmallPictureProps {
  address: string;
  style: StyleProp<ImageStyle>;
}

/** A picture, or a word in its place once it could not be loaded. */
export function SmallPicture({address, style}: SmallPictureProps) {
  const {Colors} = useThemeContext();
  const [failedAddress, setFailedAddress] = useState<string>();
  if (address && failedAddress !== address) {
    return <Picture source={{uri: address}} style={style} onError={() => setFailedAddress(address)} />;
  }
  return (
    <View style={[style as StyleProp<ViewStyle>, styles.failed, {backgroundColor: Colors.BG_3}]}>
      <Text style={[styles.failure, {color: Colors.TEXT_2}]}>图片加载失败</Text>
    </View>
  );
}

interface OpenablePictureProps extends SmallPictureProps {
  label: string;
  /** False where it cannot be pressed, or is part of something that can. */
  canOpen?: boolean;
}

/** Opens over the whole screen. */
export function OpenablePicture({address, label, canOpen = true, style}: OpenablePictureProps) {
  const isMobile = useResponsive(screen => screen.isMobile);
  const [isOpen, setIsOpen] = useState<boolean>();
  useEffect(() => ImagePreviewModal.preload(), []);
  if (!canOpen) return <SmallPicture address={address} style={style} />;
  return (
    <>
      <GeneralPressable
        hoverType="opacity"
        aria-label={label}
        onPress={() => setIsOpen(true)}
        style={styles.within}
      >
        <SmallPicture address={address} style={style} />
      </GeneralPressable>
      {isOpen !== undefined && (
        <ImagePreviewModal
          visible={isOpen}
          imageUrl={address}
          onClose={() => setIsOpen(false)}
          isMobile={isMobile}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  within: {maxWidth: '100%'},
  failed: {alignItems: 'center', justifyContent: 'center'},
  failure: {fontSize: 12, textAlign: 'center'},
});
