import {StyleSheet, Text, View} from 'react-native';
import {CountryFlag} from '@/ui/pictures/CountryFlag';
import * as Icons from '@/ui/icons';
import {Section} from './Section';

/** White icons are made for coloured ground, so every icon stands on both. */
export function IconSamples() {
  return (
    <Section title="图标">
      {Object.entries(Icons).map(([name, Icon]) => (
        <View key={name} style={styles.icon}>
          <View style={styles.ground}>
            <Icon />
          </View>
          <View style={[styles.ground, styles.dark]}>
            <Icon />
          </View>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
        </View>
      ))}
    </Section>
  );
}

export function FlagSamples() {
  return (
    <Section title="国旗">
      {['de', 'us', 'br', 'ae', 'za'].map(code => (
        <View key={code} style={styles.icon}>
          <CountryFlag countryStyle={`icbu-icon-flag icbu-icon-flag-${code}`} />
          <Text style={styles.name}>{code}</Text>
        </View>
      ))}
    </Section>
  );
}

const styles = StyleSheet.create({
  icon: {width: 88, alignItems: 'center', gap: 4},
  ground: {minHeight: 36, width: '100%', alignItems: 'center', justifyContent: 'center', overflow: 'hidden'},
  dark: {backgroundColor: '#5C6985', borderRadius: 8},
  name: {fontSize: 11, color: '#6b7480', maxWidth: '100%'},
});
