import {Image} from 'react-native';
import type {PictureProps, PictureSize} from './Picture.types';

/** A picture that a captured view may hold. */
export function Picture({contentFit = 'cover', accessibilityLabel, ...image}: PictureProps) {
  return <Image {...image} aria-label={accessibilityLabel} resizeMode={contentFit} />;
}

export const measurePicture = (uri: string): Promise<PictureSize> =>
  new Promise((resolve, reject) => Image.getSize(uri, (width, height) => resolve({width, height}), reject));
