import {Image as AnyImage} from 'expo-image';
import {useState} from 'react';
import {Image} from 'react-native';
import type {PictureProps, PictureSize} from './Picture.types';

/**
 * A picture that a captured view may hold. Others keep their pixels in graphics memory alone, from where Android
 * can bring them to the screen but not into a file: the whole capture would fail.
 */
export function Picture(props: PictureProps) {
  const {contentFit = 'cover', accessibilityLabel, onError: _onError, ...image} = props;
  const address = typeof image.source === 'object' ? image.source.uri : image.source;
  const [unreadAddress, setUnreadAddress] = useState<typeof address>();
  // The toolkit's own view reads no SVG, and an address does not tell what it holds. The other view
  // draws one from its lines, without graphics memory.
  if (unreadAddress === address) return <AnyImage {...props} />;
  return (
    <Image
      {...image}
      alt={accessibilityLabel}
      resizeMode={contentFit}
      // Photos come in their full size, and drawing them small does not make them light.
      resizeMethod="resize"
      // A capture would catch a picture that fades in half-way.
      fadeDuration={0}
      onError={() => setUnreadAddress(address)}
    />
  );
}

/** Rejects when nothing at that address can be drawn. */
export async function measurePicture(uri: string): Promise<PictureSize> {
  try {
    return await new Promise((resolve, reject) =>
      Image.getSize(uri, (width, height) => resolve({width, height}), reject),
    );
  } catch {
    const drawing = await AnyImage.loadAsync({uri});
    const {width, height} = drawing;
    drawing.release();
    return {width, height};
  }
}
