import {StyleSheet, View} from 'react-native';
import {Line} from './Line';

interface PersonProps {
  initial: string;
  color: string;
  name: string;
  contact: string;
}

export function Person({initial, color, name, contact}: PersonProps) {
  return (
    <View style={styles.person}>
      <View aria-hidden style={[styles.avatar, {backgroundColor: color}]}>
        <Line isBold color="#ffffff">
          {initial}
        </Line>
      </View>
      <View style={styles.texts}>
        <Line numberOfLines={1} style={styles.name}>
          {name}
        </Line>
        <Line numberOfLines={1} size={12} isMuted>
          {contact}
        </Line>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  person: {flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 12},
  avatar: {width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center'},
  texts: {flexShrink: 1},
  name: {fontWeight: '500'},
});
