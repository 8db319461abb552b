import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {ModalLayer} from './ModalLayer';

interface LoadingModalProps {
  visible: boolean;
  text?: string;
}

/** Hides the whole screen behind a white layer with a spinner. */
export function LoadingModal({visible, text = '加载中...'}: LoadingModalProps) {
  const {Colors} = useThemeContext();
  return (
    <ModalLayer visible={visible} animationType="fade">
      <View style={[styles.layer, {backgroundColor: Colors.BG_1}]} role="status" aria-busy>
        <View style={[styles.card, {backgroundColor: Colors.BG_1}]}>
          <ActivityIndicator size="large" color={Colors.BRAND_6} />
          <Text style={[styles.text, {color: Colors.TEXT_1}]}>{text}</Text>
        </View>
      </View>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  layer: {flex: 1, alignItems: 'center', justifyContent: 'center'},
  card: {minWidth: 120, paddingHorizontal: 20, paddingVertical: 18, borderRadius: 12, alignItems: 'center'},
  text: {marginTop: 10},
});
