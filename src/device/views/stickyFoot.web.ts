import type {ViewStyle} from 'react-native';

export const STICKY_FOOT = {position: 'sticky', bottom: 0} as unknown as ViewStyle;
