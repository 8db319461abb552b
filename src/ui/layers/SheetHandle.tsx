import {
  StyleSheet,
  View,
  type ColorValue,
  type GestureResponderHandlers,
  type StyleProp,
  type ViewStyle,
} from 'react-native';

interface SheetHandleProps {
  /** Absent where the sheet is not pulled. */
  handlers?: GestureResponderHandlers;
  color: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** The strip at the top of a sheet by which it is pulled. */
export function SheetHandle({handlers, color, style}: SheetHandleProps) {
  return (
    <View {...handlers} testID="modal-handle" style={[styles.handle, style]}>
      <View style={[styles.bar, {backgroundColor: color}]} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Without touchAction a phone's browser takes the drag for scrolling.
  handle: {
    alignItems: 'center',
    paddingTop: 12,
    paddingBottom: 20,
    paddingHorizontal: 16,
    touchAction: 'none',
  } as ViewStyle,
  bar: {width: 40, height: 4, borderRadius: 2},
});
