import type {ReactNode} from 'react';
import type {StyleProp, ViewStyle} from 'react-native';

/** So far a list has to be drawn beyond its top. */
export const PULL_DISTANCE = 64;

/** Give it to a list as its `refreshControl`; the list adds its own style and its scroller as the child. */
export interface PullControlProps {
  refreshing: boolean;
  enabled?: boolean;
  onRefresh: () => void;
  color: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}
