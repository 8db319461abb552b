import {Pressable, StyleSheet} from 'react-native';

interface BackdropProps {
  onPress: () => void;
  color?: string;
  testID?: string;
}

/** Lies under a dialog or a menu and takes the presses beside it. Keyboard and screen reader have the back action. */
export function Backdrop({onPress, color, testID}: BackdropProps) {
  return (
    <Pressable
      testID={testID}
      accessible={false}
      tabIndex={-1}
      onPress={() => onPress()}
      style={[styles.backdrop, {backgroundColor: color}]}
    />
  );
}

const styles = StyleSheet.create({backdrop: {...StyleSheet.absoluteFill, cursor: 'auto'}});
