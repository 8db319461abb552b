import type {ReactNode} from 'react';
import type {StyleProp, ViewStyle} from 'react-native';

/** Give it to a list as its `refreshControl`; the list adds its own style and its scroller as the child. */
export interface PullControlProps {
  refreshing: boolean;
  enabled?: boolean;
  onRefresh: () => void;
  color: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}
