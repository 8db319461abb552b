import {Image} from 'expo-image';
import {Image as ImageSizes} from 'react-native';
import type {PictureProps, PictureSize} from './Picture.types';

/** A picture that a captured view may hold. */
export function Picture(props: PictureProps) {
  return <Image {...props} />;
}

export const measurePicture = (uri: string): Promise<PictureSize> =>
  new Promise((resolve, reject) =>
    ImageSizes.getSize(uri, (width, height) => resolve({width, height}), reject),
  );
