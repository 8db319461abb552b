import {View, type ViewProps} from 'react-native';
import {palette} from '../tokens';

interface BlurViewWrapperProps extends ViewProps {
  /** Callers say how they would blur; the band is plain white. */
  tint?: string;
  intensity?: number;
}

/** The white band behind a screen's header. */
export function BlurViewWrapper({tint: _tint, intensity: _intensity, style, ...rest}: BlurViewWrapperProps) {
  return <View {...rest} style={[style, {backgroundColor: palette.bg_1}]} />;
}
