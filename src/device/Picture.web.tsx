import {Image} from 'expo-image';
import type {PictureProps} from './Picture.types';

/** A picture that a captured view may hold. */
export function Picture(props: PictureProps) {
  return <Image {...props} />;
}
