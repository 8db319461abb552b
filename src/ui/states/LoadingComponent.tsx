import {memo} from 'react';
import {ActivityIndicator, StyleSheet, Text, View, type ColorValue} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {ModalLayer} from '../layers/ModalLayer';
import {palette} from '../tokens';
import {useSpinner} from './useIsLate';

interface LoadingComponentProps {
  displayText?: string;
  /** True (the default) covers the whole screen; false fills the parent. */
  isModal?: boolean;
  backgroundColor?: ColorValue;
  /** Whether the full-screen form shows; the inline form always does. */
  visible?: boolean;
}

/** A large spinner with a line of text. */
export const LoadingComponent = memo(function LoadingComponent({
  displayText = '加载中...',
  isModal = true,
  backgroundColor = isModal ? palette.bg_modal : 'transparent',
  visible = true,
}: LoadingComponentProps) {
  const area = (
    <View style={[styles.area, {backgroundColor}]} role="status" aria-busy>
      <Notice text={displayText} isAskedFor={isModal} />
    </View>
  );
  if (!isModal) return area;
  return (
    <ModalLayer visible={visible} animationType="fade" label={displayText}>
      {area}
    </ModalLayer>
  );
});

export default LoadingComponent;

function Notice({text, isAskedFor}: {text: string; isAskedFor: boolean}) {
  const {getColor} = useThemeContext();
  const hasSpinner = useSpinner(isAskedFor);
  return (
    <View style={[styles.notice, !hasSpinner && styles.unseen]}>
      <ActivityIndicator size="large" color={getColor('primary')} />
      <Text style={[styles.text, {color: getColor('login_font')}]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  area: {flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32},
  notice: {alignItems: 'center', gap: 16},
  unseen: {opacity: 0},
  text: {fontSize: 16},
});
