import {StyleSheet, type ViewStyle} from 'react-native';

// The toolkit writes the older name of this property, which Safari knew before 18, only for styles made here.
export const frostedGlass = (blur = 16): ViewStyle =>
  StyleSheet.create({glass: {backdropFilter: `blur(${blur}px)`} as ViewStyle}).glass;

export const FROSTED_GLASS = frostedGlass();
