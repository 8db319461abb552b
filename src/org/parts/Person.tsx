import {StyleSheet, View} from 'react-native';
import {Avatar} from '@/ui/pictures/Avatar';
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
      <Avatar size={36} letter={initial} color={color} />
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
  texts: {flexShrink: 1},
  name: {fontWeight: '500'},
});
