import type {ViewStyle} from 'react-native';

export const frostedGlass = (blur = 16) => ({backdropFilter: `blur(${blur}px)`}) as ViewStyle;

export const FROSTED_GLASS = frostedGlass();
