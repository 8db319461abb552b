import {Pressable, StyleSheet, Text, View} from 'react-native';

/** In place of the web view's own failure page, which is in English. */
export function PageFailure({onRetry}: {onRetry: () => void}) {
  return (
    <View role="alert" style={styles.cover}>
      <Text style={styles.text}>加载失败</Text>
      <Pressable
        role="button"
        onPress={onRetry}
        style={({pressed}) => [styles.button, pressed && styles.pressed]}
      >
        <Text style={[styles.text, styles.retry]}>重试</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    backgroundColor: '#ffffff',
  },
  text: {fontSize: 14, lineHeight: 22, color: '#6b7280'},
  button: {minHeight: 40, justifyContent: 'center', paddingHorizontal: 20, borderRadius: 20, borderWidth: 1},
  pressed: {opacity: 0.6},
  retry: {color: '#2d3644'},
});
