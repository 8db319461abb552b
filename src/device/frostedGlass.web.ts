import type {ViewStyle} from 'react-native';

export const FROSTED_GLASS = {backdropFilter: 'blur(16px)'} as ViewStyle;
