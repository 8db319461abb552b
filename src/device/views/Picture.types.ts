import type {ImageRequireSource, ImageStyle, StyleProp} from 'react-native';

export interface PictureProps {
  source: ImageRequireSource | {uri: string};
  contentFit?: 'cover' | 'contain';
  style?: StyleProp<ImageStyle>;
  accessibilityLabel?: string;
  onError?: () => void;
}

export interface PictureSize {
  width: number;
  height: number;
}
