import type {ComponentRef, ReactNode, Ref} from 'react';
import type {HostInstance, StyleProp, Text, TextStyle, ViewStyle} from 'react-native';

export interface PlainViewProps {
  role?: 'list' | 'listitem' | 'columnheader' | 'cell';
  style?: StyleProp<ViewStyle>;
  ref?: Ref<HostInstance>;
  children?: ReactNode;
}

export interface PlainTextProps {
  role?: 'columnheader' | 'cell';
  style?: StyleProp<TextStyle>;
  /** Makes it a heading of this level. */
  level?: number;
  /** For measuring it. */
  ref?: Ref<ComponentRef<typeof Text>>;
  children?: ReactNode;
}

export interface PlainSpanProps {
  style?: StyleProp<TextStyle>;
  /** Makes it a link. */
  onPress?: () => void;
}

export interface PlainSurfaceProps extends Pick<PlainViewProps, 'style'> {
  onPress: () => void;
  /** Makes it a check box. Without it the surface is no control: readers go straight to what is in it. */
  choice?: {label: string; isChecked: boolean};
}

export const PRESSED_OPACITY = 0.8;
