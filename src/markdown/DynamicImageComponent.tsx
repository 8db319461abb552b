import {memo} from 'react';
import {Pressable, StyleSheet, Text, useWindowDimensions, View} from 'react-native';
import {useAnswer} from '@/core/useAnswer';
import {measurePicture, Picture} from '@/device/views/Picture';
import type {PictureSize} from '@/device/views/Picture.types';
import {designedColor} from '@/ui/tokens';

interface DynamicImageProps {
  src: string;
  alt?: string;
  onPress?: () => void;
  onLongPress?: () => void;
}

const HIGHEST = 500;

/** Scales a picture down to the width and then to the height; a smaller one keeps its size. */
function fitPicture({width, height}: PictureSize, windowWidth: number): PictureSize {
  const widest = Math.min(windowWidth - 32, 600);
  const byWidth = Math.min(1, widest / width);
  const byHeight = Math.min(1, HIGHEST / (height * byWidth));
  return {width: width * byWidth * byHeight, height: height * byWidth * byHeight};
}

/** A picture that comes back has its place at once: text does not jump, and none is missing in a picture of the chat. */
const knownSizes = new Map<string, PictureSize>();

async function measure(address: string): Promise<PictureSize> {
  const size = await measurePicture(address);
  knownSizes.set(address, size);
  return size;
}

/** A picture in its own proportions: its size is asked for first, so that its place is known when it is drawn. */
export const DynamicImageComponent = memo(function DynamicImageComponent(props: DynamicImageProps) {
  const {src, alt, onPress, onLongPress} = props;
  const {data: measured, phase} = useAnswer(src, src !== '' && !knownSizes.has(src) && (() => measure(src)));
  const size = measured ?? knownSizes.get(src);
  const {width: windowWidth} = useWindowDimensions();

  let content;
  if (phase === 'failed' || !src) {
    content = (
      <View style={styles.failed}>
        <Text style={styles.note}>{`图片加载失败: ${alt || src}`}</Text>
      </View>
    );
  } else if (size) {
    content = (
      <Picture
        source={{uri: src}}
        contentFit="contain"
        accessibilityLabel={alt}
        // The height follows the width, which the text around may narrow.
        style={[
          styles.picture,
          {width: fitPicture(size, windowWidth).width, aspectRatio: size.width / size.height},
        ]}
      />
    );
  } else {
    content = (
      <View style={styles.loading}>
        <Text style={styles.note}>加载中...</Text>
      </View>
    );
  }
  if (!onPress && !onLongPress) return content;
  return (
    <Pressable role="button" aria-label={alt || '图片'} onPress={onPress} onLongPress={onLongPress}>
      {content}
    </Pressable>
  );
});

const grey = designedColor.light.bg_3;

const styles = StyleSheet.create({
  picture: {maxWidth: '95%', alignSelf: 'flex-start', marginBottom: 12, borderRadius: 8},
  loading: {
    width: '100%',
    height: 200,
    marginBottom: 12,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: grey,
  },
  failed: {alignSelf: 'flex-start', padding: 12, marginBottom: 12, borderRadius: 8, backgroundColor: grey},
  note: {fontSize: 13, lineHeight: 20, color: designedColor.light.text_2},
});
