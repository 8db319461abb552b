import {Keyboard, View, type GestureResponderHandlers, type ViewProps} from 'react-native';
import {getRuntimeSystemName} from '@/device/system';

/**
 * For a tap that no control inside takes. A browser takes the focus from a field by itself, and there the tap
 * on the field would arrive here too.
 */
export const putsKeyboardAway: GestureResponderHandlers =
  getRuntimeSystemName() === 'web'
    ? {}
    : {onStartShouldSetResponder: () => true, onResponderRelease: () => Keyboard.dismiss()};

/** A tap beside its controls puts the keyboard away. */
export function TapAwayView(props: ViewProps) {
  return <View {...props} {...putsKeyboardAway} />;
}
