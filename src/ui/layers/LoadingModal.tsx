import {useEffect, useState} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';
import {ModalLayer} from './ModalLayer';

interface LoadingModalProps {
  visible: boolean;
  text?: string;
  /** Takes the layer away: by the back action or Escape, and by a button once the wait has become long. */
  onLeave: () => void;
}

const LONG_WAIT_MS = 3000;

/** Hides the whole screen behind a white layer with a spinner. */
export function LoadingModal({visible, text = '加载中...', onLeave}: LoadingModalProps) {
  const {Colors} = useThemeContext();
  return (
    <ModalLayer visible={visible} animationType="fade" label={text} onRequestClose={onLeave}>
      <View style={[styles.layer, {backgroundColor: Colors.BG_1}]} role="status" aria-busy>
        <View style={[styles.card, {backgroundColor: Colors.BG_1}]}>
          <ActivityIndicator size="large" color={Colors.BRAND_6} />
          <Text style={[styles.text, {color: Colors.TEXT_1}]}>{text}</Text>
        </View>
        <WayOut onLeave={onLeave} />
      </View>
    </ModalLayer>
  );
}

/** Keeps its place while it waits, so that the spinner stays where it is. */
function WayOut({onLeave}: Pick<LoadingModalProps, 'onLeave'>) {
  const {Colors} = useThemeContext();
  const [isOffered, setIsOffered] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsOffered(true), LONG_WAIT_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View style={styles.wayOut}>
      {isOffered && (
        <GeneralPressable role="button" style={styles.button} onPress={onLeave}>
          <Text style={{color: Colors.TEXT_2}}>不再等待</Text>
        </GeneralPressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {flex: 1, alignItems: 'center', justifyContent: 'center'},
  card: {minWidth: 120, paddingHorizontal: 20, paddingVertical: 18, borderRadius: 12, alignItems: 'center'},
  text: {marginTop: 10},
  wayOut: {height: 44},
  button: {minHeight: 44, justifyContent: 'center', paddingHorizontal: 20},
});
