import {Image} from 'react-native';
import type {PictureProps} from './Picture.types';

/**
 * A picture that a captured view may hold. Others keep their pixels in graphics memory alone, from where Android
 * can bring them to the screen but not into a file: the whole capture would fail.
 */
export function Picture({contentFit = 'cover', accessibilityLabel, onError, ...image}: PictureProps) {
  return (
    <Image
      {...image}
      alt={accessibilityLabel}
      resizeMode={contentFit}
      // Photos come in their full size, and drawing them small does not make them light.
      resizeMethod="resize"
      // A capture would catch a picture that fades in half-way.
      fadeDuration={0}
      onError={() => onError?.()}
    />
  );
}
