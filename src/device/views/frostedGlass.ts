import type {ViewStyle} from 'react-native';

/** Blurs what lies behind a translucent surface. Only wide windows have such surfaces, and a phone has none. */
export const frostedGlass = (_blur = 16): ViewStyle => ({});

export const FROSTED_GLASS = frostedGlass();
