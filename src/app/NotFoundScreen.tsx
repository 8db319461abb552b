import {Pressable, StyleSheet, Text, View} from 'react-native';
import {useMobileNavigation} from '@/navigation/navigate';
import {palette} from '@/ui/tokens';

export function NotFoundScreen() {
  const navigation = useMobileNavigation();
  return (
    <View style={styles.page}>
      <Text style={styles.face}>🤔</Text>
      <Text style={styles.title} accessibilityRole="header">
        页面未找到
      </Text>
      <Text style={styles.text}>抱歉，您访问的页面不存在</Text>
      <Pressable
        accessibilityRole="button"
        onPress={() => navigation.navigate('MainTabs')}
        style={({pressed}) => [styles.button, pressed && styles.pressed]}
      >
        <Text style={styles.buttonText}>返回首页</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 20,
    backgroundColor: palette.bg_1,
  },
  face: {fontSize: 64, marginBottom: 16},
  title: {fontSize: 24, fontWeight: 'bold', color: '#1f2937', marginBottom: 8},
  text: {fontSize: 16, color: '#6b7280', textAlign: 'center', marginBottom: 24},
  button: {
    minHeight: 44,
    paddingHorizontal: 24,
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: '#FF7512',
  },
  pressed: {opacity: 0.8},
  buttonText: {fontSize: 16, fontWeight: '600', color: palette.white},
});
